namespace Quenvar.Lirra.BattleUI;

/// <summary>Introduces a fight before its first round. To be waited for.</summary>
public sealed class BattleIntroductionController(BattleLoop loop)
{
    const float BossDuration = 4.2f;

    /// <inheritdoc cref="IntroductionDialog.Play"/>
    public static IEnumerator Play(IntroducedFighter player, IntroducedFighter opponent, bool canWait = false)
    {
        var dialog = DialogManager.Show<IntroductionDialog>();
        yield return dialog.Play(player, opponent, canWait);
        yield return Wait.While(() => dialog.IsAlive);
    }

    /// <summary>The camera goes round a boss who stands there alone; the player may have seen enough of him.</summary>
    public IEnumerator PlayBoss()
    {
        var start = loop.Clock.Time;
        loop.Mine.Visible = false;
        var shot = CameraShot.Find(loop.Enemy.Avatar.Override?.IntroCameraAnimation, "introduction");
        loop.Camera.SetPositionProvider(new ShotCamera(loop.Enemy, shot, () => (float)(loop.Clock.Time - start) / BossDuration), 0);
        var skip = DialogManager.Show<SkipDialog>();
        yield return Wait.Until(() => skip.Skipped || loop.Clock.Time - start > BossDuration);
        if (!skip.Skipped)
            skip.Close();
        loop.Mine.Visible = true;
        loop.Camera.SetPositionProvider(null, skip.Skipped ? 0 : null);
    }
}
