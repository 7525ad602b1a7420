using Quenvar.Forge;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.LuckyHours;

namespace Quenvar.Lirra.Stories;

/// <summary>An adviser, and the experience that the player has gained with him.</summary>
public sealed record NPCData(NPC NPC, long Exp)
{
    public long Level => GameData.Current.GetNpcLevelByXp(Exp);

    /// <summary>An adviser with the signed-in player's present experience. Other characters have none.</summary>
    public static NPCData Of(NPC npc) => new(npc,
        npc == NPC.Blacksmith ? CurrentPlayer.Profile.BlacksmithNpcXp
        : npc == NPC.WeaponMaster ? CurrentPlayer.Profile.WeaponMasterNpcXp
        : npc == NPC.Commander ? CurrentPlayer.Profile.CommanderNpcXp : 0);
}

/// <summary>An adviser at the side of a screen: portrait, name, title and level.</summary>
public sealed class NpcPanel : Component
{
    /// <summary>Seconds in which the bar fills once, and in which a new level is celebrated.</summary>
    const float FillTime = 2, LevelUpTime = 1.5f;

    [Element] Image npcImage = null!;
    [Element] Label nameText = null!;
    [Element] Label titleText = null!;
    [Element] SceneObject levelLabel = null!;
    [Element] Label levelText = null!;
    [Element] ProgressBar progressBar = null!;
    [Element] Label gainedXpText = null!;
    [Element] Panel levelUpText = null!;
    [Element] SceneObject extraArtifactText = null!;
    [Element] UIFollower bonusMark = null!;
    [Element] LuckyHourMultiplierIcon multiplierIcon = null!;
    Look? wanted;

    /// <summary>Null hides the panel.</summary>
    public void SetData(NPCData? npc, bool showLevel = true)
    {
        Visible = npc != null;
        if (npc == null)
            return;
        nameText.Text = npc.NPC.NameLocalizationKey.Get();
        titleText.Text = npc.NPC.TitleLocalizationKey is { Length: > 0 } title ? title.Get() : "";
        gainedXpText.Text = "";
        levelUpText.Visible = bonusMark.Visible = false;
        multiplierIcon.Npc = npc.NPC;
        extraArtifactText.SetActive(GetLuckyMultiplier(LuckyHourType.NPCLootBoxGain) > 1);
        levelLabel.SetActive(showLevel);
        wanted = Person.LookOf(npc.NPC);
        ShowXp(npc.Exp, LevelOf(npc.Exp));
    }

    /// <summary>Fills the bar from level to level with what was gained. The share of a lucky hour follows after a moment.</summary>
    public Routine PlayXpGainedAnimation(long currentXp, long xpGained) =>
        StartRoutine(Gain(currentXp, xpGained, GetLuckyMultiplier(LuckyHourType.NPCXP)));

    int GetLuckyMultiplier(LuckyHourType type) => Data.GetLuckyMultiplier(type, BackendService.Instance.ServerDateTime, multiplierIcon.Npc);

    IEnumerator Gain(long xp, long total, int multiplier)
    {
        var gained = total / multiplier;
        levelLabel.SetActive(gained > 0);
        gainedXpText.Text = gained > 0 ? $"+{gained.ToText()}" : "";
        yield return Fill(xp, xp + gained);
        if (gained == total)
            yield break;
        yield return Wait.RealSeconds(1);
        gainedXpText.Text = $"+{total.ToText()}";
        bonusMark.Following = gainedXpText.Rect;
        bonusMark.Visible = true;
        yield return Fill(xp + gained, xp + total);
    }

    IEnumerator Fill(long from, long to)
    {
        for (var level = LevelOf(from); level < LastLevel; level++)
        {
            var end = Data.GetNpcXpByLevel(level + 1);
            var start = from;
            var target = Math.Min(to, end);
            var shown = level;
            yield return InterfaceSounds.During("BarFillingLoop",
                this.Tween(FillTime, Ease.OutCubic, share => ShowXp((long)double.Lerp(start, target, share), shown)));
            InterfaceSounds.Play("BarFillingEnd");
            if (to < end)
                yield break;
            from = end;
            levelUpText.Visible = true;
            InterfaceSounds.Play("TextMaxDuplicate");
            ShowXp(end, level + 1);
            yield return Wait.RealSeconds(LevelUpTime);
            levelUpText.Visible = false;
        }
    }

    static GameData Data => GameData.Current;
    static long LastLevel => Data.NpcLevels.Length;
    static long LevelOf(long xp) => Data.GetNpcLevelByXp(xp);

    void ShowXp(long xp, long level)
    {
        var isLast = level >= LastLevel;
        levelText.Text = isLast ? "npc/level-up-dialog/level-max".Get() : "npc/panel/level".Format(level);
        (progressBar.Min, progressBar.Max) = isLast ? (0, 1) : (Data.GetNpcXpByLevel(level), Data.GetNpcXpByLevel(level + 1));
        progressBar.Value = isLast ? 1 : xp;
    }

    protected override void OnFrame()
    {
        if (wanted == null || FighterStudio.Instance.Pictures.Portrait(wanted) is not { } portrait)
            return;
        npcImage.Picture = new BitmapPicture(portrait);
        wanted = null;
    }
}
