namespace Quenvar.Lirra.LootBoxes;

/// <summary>Plays the ambient loop of the box screens while it is active, fading in after a short delay and out at the end.</summary>
public sealed class LootBoxSoundPlayer : Component
{
    public const float DelaySeconds = .5f;

    int playID = SoundManager.NoPlay;

    static float FadeSeconds => SoundFadeVolume.LootboxAmbientConfig.FadingTime;

    public static string GetOpeningSound(LootBoxType type) => type is LootBoxType.Good or LootBoxType.Amazing or LootBoxType.Majestic
        ? $"LootBoxUnpack{type}" : "LootBoxUnpackNormal";

    protected override void OnEnable() => StartRoutine(PlayAmbientSound());

    IEnumerator PlayAmbientSound()
    {
        yield return Wait.RealSeconds(DelaySeconds);
        if (!SoundManager.HasInstance)
            yield break;
        playID = SoundManager.Instance.Play(SoundIDs.LootBoxReceived.Path, isLoop: true, volumeMultiplier: 0);
        SoundManager.Instance.FadeVolume(playID, 1, FadeSeconds);
    }

    protected override void OnDisable()
    {
        StopAllRoutines();
        if (SoundManager.HasInstance && SoundManager.Instance.GetSoundTypeIDByPlayID(playID) != null)
            SoundManager.Instance.Stop(playID, isFadeOut: true, FadeSeconds);
        playID = SoundManager.NoPlay;
    }
}
