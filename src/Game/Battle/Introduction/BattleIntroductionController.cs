namespace Quenvar.Lirra.BattleUI;

/// <summary>Introduces a fight before its first round. To be waited for.</summary>
public sealed class BattleIntroductionController(BattleLoop loop)
{
    const float BossDuration = 4.2f;

    public static IEnumerator Play(IntroducedFighter player, IntroducedFighter opponent)
    {
        var dialog = DialogManager.Show<IntroductionDialog>();
        yield return dialog.Play(player, opponent);
        yield return Wait.While(() => dialog.IsAlive);
    }

    /// <summary>The camera goes round a boss who stands there alone; the player may have seen enough of him.</summary>
    public IEnumerator PlayBoss()
    {
        var start = loop.Clock.Time;
        loop.Mine.Visible = false;
        loop.Camera.SetPositionProvider(new Circle(loop, start), 0);
        var skip = DialogManager.Show<SkipDialog>();
        yield return Wait.Until(() => skip.Skipped || loop.Clock.Time - start > BossDuration);
        if (!skip.Skipped)
            skip.Close();
        loop.Mine.Visible = true;
        loop.Camera.SetPositionProvider(null, skip.Skipped ? 0 : null);
    }

    sealed class Circle(BattleLoop loop, double start) : ICameraPositionProvider
    {
        public TransformData GetTransformData()
        {
            var way = Ease.InOutSine.At(Math.Clamp((float)(loop.Clock.Time - start) / BossDuration, 0, 1));
            var angle = float.Lerp(-1.15f, .1f, way);
            var distance = float.Lerp(2.6f, 5.4f, way);
            var boss = new Vector3(loop.Enemy.X, float.Lerp(1.45f, 1, way), 0);
            var place = boss + new Vector3(MathF.Sin(angle) * distance, float.Lerp(-.9f, .05f, way), MathF.Cos(angle) * distance);
            return new(place, Placement.LookRotation(place - boss, Vector3.UnitY));
        }
    }
}
