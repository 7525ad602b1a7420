using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.Loadout;

/// <summary>A screen on which an adviser improves an item, gains experience by it, and gives loot boxes for a new level.</summary>
public abstract class AdviserDialog : LirraDialog
{
    [Element] NpcPanel npcPanel = null!;
    [Element] UpgradeCelebration celebration = null!;

    /// <summary>Everything that the result covers; it takes no input from the reply on.</summary>
    [Element] CanvasGroup selectionPanel = null!;

    NPCData adviser = null!;

    /// <summary>Null until a request has succeeded.</summary>
    PlayerLootBox[]? rewardLootBoxes;

    /// <summary>Closes the dialog after a success.</summary>
    public Button SuccessOKButton => celebration.OKButton;

    /// <summary>The reply brought loot boxes, which show when the dialog has closed.</summary>
    public bool ReceivedLootBox => rewardLootBoxes?.Length > 0;

    protected override void OnWake()
    {
        base.OnWake();
        SuccessOKButton.Clicked += Close;
    }

    /// <summary>Remembers the adviser's experience, so it must run before the request.</summary>
    protected void ShowAdviser(NPC npc)
    {
        adviser = NPCData.Of(npc);
        npcPanel.SetData(adviser, showLevel: false);
    }

    protected void TakeReply(PlayerLootBox[] lootBoxes)
    {
        rewardLootBoxes = lootBoxes;
        selectionPanel.Interactable = false;
    }

    protected void Celebrate(string title)
    {
        selectionPanel.Visible = false;
        celebration.Play(title, adviser);
    }

    protected override void OnClosed()
    {
        if (rewardLootBoxes == null)
            return;
        SoundManager.Instance.Stop(SoundTypeID.UIEffect);
        if (ReceivedLootBox)
            LootBoxManager.DisplayReceivedLootBox(rewardLootBoxes);
    }
}

/// <summary>Celebrates a successful upgrade: rays, stars, a title, the adviser's experience and the button that goes on.</summary>
public sealed class UpgradeCelebration : Component
{
    [Element] Label titleText = null!;
    [Element] SceneObject stars = null!;
    [Element] NpcPanel npcPanel = null!;

    [Element] public Button OKButton { get; private set; } = null!;

    /// <param name="adviserBefore">The adviser before the request.</param>
    public void Play(string title, NPCData adviserBefore)
    {
        Visible = true;
        titleText.Text = title;
        npcPanel.SetData(adviserBefore);
        npcPanel.PlayXpGainedAnimation(adviserBefore.Exp, NPCData.Of(adviserBefore.NPC).Exp - adviserBefore.Exp);
        InterfaceSounds.Play("EnhanceCompleted");
        StartRoutine(DialogMotion.Play(this, "Upgrade", visible: true));
    }

    protected override void OnFrame()
    {
        for (var i = 0; i < stars.Children.Count; i++)
            stars.Children[i].Rect.Scale = new(.75f + .25f * MathF.Sin((float)Clock.UnscaledTime * 2.6f + i * 2.4f));
    }
}
