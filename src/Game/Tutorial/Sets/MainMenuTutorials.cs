using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Tutorial;

/// <summary>Lets the player select each of the three weapon types and explains it.</summary>
sealed class SequenceWeaponChangeStart() : TutorialSequence(TutorialSetType.WeaponChange, TutorialCheckpoint.WeaponChangeStart)
{
    const string Texts = "tutorial/weapon-changing/";

    static readonly (WeaponType Weapon, string Story)[] weapons =
        [(WeaponType.LongSword, "ls"), (WeaponType.SwordAndShield, "ss"), (WeaponType.GreatWeapon, "gw")];

    public override IEnumerator Play()
    {
        yield return Explain(Texts + "main-menu-intro", [.. weapons.Select(one => one.Weapon)]);
        foreach (var (weapon, story) in weapons.Where(one => !CurrentPlayer.PresetManager.IsWeaponTypeLocked(one.Weapon)))
        {
            yield return Choose<MainMenuDialog>(menu => menu.GetWeaponTypeToggle(weapon), guide => guide with { Side = -Vector2.UnitX });
            yield return Explain($"{Texts}{story}-introduction", weapon);
        }
    }

    /// <summary>Shows a story page by page beside the tabs of weapons, without the shade.</summary>
    static IEnumerator Explain(string story, params WeaponType[] tabs)
    {
        for (var page = 0; page < StoryData.ParseBlocks(story.Get())[0].Pages.Length; page++)
        {
            var shown = page;
            yield return Press<MainMenuDialog>(menu => new Guide([.. tabs.Select(tab => menu.GetWeaponTypeToggle(tab)!)])
            {
                HasNext = true, Shade = 0, Side = -Vector2.UnitX,
            }.Saying(story, shown));
        }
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
