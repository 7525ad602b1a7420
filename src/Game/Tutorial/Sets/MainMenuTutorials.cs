using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Tutorial;

/// <summary>Lets the player select each of the three weapon types, explains it, and gives him back the one he came with.</summary>
sealed class SequenceWeaponChangeStart() : TutorialSequence(TutorialSetType.WeaponChange, TutorialCheckpoint.WeaponChangeStart)
{
    /// <summary>Seconds in which the fighter shows the weapon before the story covers him.</summary>
    const float PoseSeconds = .9f;

    static readonly (WeaponType Weapon, string Story)[] weapons =
        [(WeaponType.LongSword, "ls"), (WeaponType.SwordAndShield, "ss"), (WeaponType.GreatWeapon, "gw")];

    public override IEnumerator Play()
    {
        var preset = CurrentPlayer.PresetManager.ActivePreset;
        yield return Tell<MainMenuDialog>("tutorial/weapon-changing/main-menu-intro");
        foreach (var (weapon, story) in weapons.Where(one => !CurrentPlayer.PresetManager.IsWeaponTypeLocked(one.Weapon)))
        {
            yield return Press<MainMenuDialog>(menu => Guide.To(menu.GetWeaponTypeToggle(weapon)));
            var end = Manager.Clock.UnscaledTime + PoseSeconds;
            yield return Lead(() => Manager.Clock.UnscaledTime > end, top => top is MainMenuDialog ? Guide.Hold : null);
            yield return Tell<MainMenuDialog>($"tutorial/weapon-changing/{story}-introduction");
        }
        CurrentPlayer.PresetManager.SetActivePreset(preset.ID);
    }
}

/// <summary>Has no steps: saving the checkpoint grants the gift for the second rank.</summary>
sealed class SequenceRankUp() : TutorialSequence(TutorialSetType.PVPRankUp, TutorialCheckpoint.RankUpDialog)
{
    public override IEnumerator Play()
    {
        yield break;
    }
}

sealed class SequenceSwitchWeaponStart() : TutorialSequence(TutorialSetType.SwitchWeapon, TutorialCheckpoint.NewWeaponTapAnywhere)
{
    public override IEnumerator Play() => Press<MainMenuDialog>(menu =>
        Guide.To(menu.GetWeaponTypeToggle(WeaponType.SwordAndShield),
            "tutorial/switch-weapon/title", "tutorial/switch-weapon/description"));
}

sealed class SequenceJoinClan() : TutorialSequence(TutorialSetType.JoinClan, TutorialCheckpoint.ClanTapAnywhere)
{
    public override IEnumerator Play() => LeadTo<ClanLirraDialog>(top =>
        ToMenuButton<ClanButton>(top, "tutorial/clan/unlock-dialog/title", "tutorial/clan/unlock-dialog/message"));
}
