namespace Quenvar.Lirra.BattleUI;

/// <summary>Introduces a fight before its first round. The caller waits for its routines.</summary>
public sealed class BattleIntroductionController(BattleLoop loop)
{
    const float BossDuration = 4.2f, OpponentDuration = 4, GlideDuration = 1.3f, Blend = .3f;

    /// <summary>The camera cuts to the opponent behind the versus screen, and glides back as that closes.</summary>
    /// <inheritdoc cref="IntroductionDialog.Play"/>
    public static IEnumerator Play(IntroducedFighter player, IntroducedFighter opponent, bool canWait = false)
    {
        var introduction = new BattleIntroductionController(BattleLoop.Instance);
        introduction.FocusOnOpponent("opponent", OpponentDuration);
        var dialog = DialogManager.Show<IntroductionDialog>();
        yield return dialog.Play(player, opponent, canWait);
        introduction.ReleaseCamera(GlideDuration);
        yield return Wait.While(() => dialog.IsAlive);
    }

    /// <summary>Moves the camera around the boss, who stands alone. The player can skip it.</summary>
    public IEnumerator PlayBoss()
    {
        var start = loop.Clock.Time;
        loop.Mine.Visible = false;
        loop.Enemy.Sounds.PlayAnimationSound(SoundIDs.BossSwarmIntroduction);
        FocusOnOpponent(loop.Enemy.Avatar.Override?.IntroCameraAnimation, BossDuration);
        var skip = DialogManager.Show<SkipDialog>();
        yield return Wait.Until(() => skip.Skipped || loop.Clock.Time - start > BossDuration);
        if (!skip.Skipped)
            skip.Close();
        loop.Mine.Visible = true;
        ReleaseCamera(skip.Skipped ? 0 : GlideDuration);
    }

    void FocusOnOpponent(string? shot, float duration)
    {
        var start = loop.Clock.Time;
        var enemy = loop.Enemy;
        enemy.Perform(nameof(AnimationState.IntroTransit));
        loop.Arena.LightFrom(enemy.Facing);
        loop.Camera.SetPositionProvider(
            new ShotCamera(enemy, CameraShot.Find(shot, "introduction"), () => (float)(loop.Clock.Time - start) / duration), 0);
    }

    void ReleaseCamera(float seconds)
    {
        loop.Enemy.Resume(Blend);
        loop.Arena.LightFrom(null);
        loop.Camera.SetPositionProvider(null, seconds);
    }
}
