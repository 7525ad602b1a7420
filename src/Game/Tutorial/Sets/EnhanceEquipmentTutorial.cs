using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.Tutorial;

/// <summary>The blacksmith enhances the helmet from the first box, for free.</summary>
abstract class EnhanceEquipmentTutorial(TutorialCheckpoint checkpoint) : TutorialSequence(TutorialSetType.EnhanceEquipment, checkpoint)
{
    protected const string Stories = "tutorial/storytelling/story-blacksmith-";

    static IEnumerable<PlayerEquipment> Pieces =>
        CurrentPlayer.Data.Equipments.Where(piece => piece.GameDataID == Config.EnhanceTutorialArmorID);

    /// <summary>The piece before its enhancement.</summary>
    public static PlayerEquipment? GetBaseItem() => Pieces.FirstOrDefault(piece => piece.Level == Config.EnhanceTutorialArmorLevel);

    public static bool HasEnoughLevel() => CurrentPlayer.Profile.Level >= Config.EnhanceTutorialPlayerLevel;

    /// <summary>Plays steps on the piece's dialog, whatever its level is now. Without the piece they are skipped.</summary>
    protected static IEnumerator OnPiece(IEnumerator steps)
    {
        if (Pieces.MaxBy(piece => piece.Level) is not { } piece)
            yield break;
        yield return Open<EquipmentInfoDialog>(() => DialogManager.Show<EquipmentInfoDialog>(dialog => dialog.SetEquipmentInfo(piece)));
        yield return steps;
    }
}

/// <summary>Has no steps: saving the checkpoint grants the materials.</summary>
sealed class EquipmentEnhanceAddItems() : EnhanceEquipmentTutorial(TutorialCheckpoint.EquipmentEnhanceAddItems)
{
    public override IEnumerator Play()
    {
        yield break;
    }
}

sealed class EnhanceEquipment() : EnhanceEquipmentTutorial(TutorialCheckpoint.EnhanceEquipment)
{
    public override TutorialCheckpoint SubCheckpoint => TutorialCheckpoint.OpenLootBoxLater;

    public override IEnumerator Play()
    {
        yield return WaitForSaves();
        var material = Config.EnhanceTutorialMaterialID;
        if (GetBaseItem() is not { } piece || !HasEnoughLevel()
            || !CurrentPlayer.Data.Equipments.Any(owned => owned.GameDataID == material))
            yield break;

        yield return LeadTo<InventoryDialog>(top => ToMenuButton<InventoryButton>(top)?.Saying(Stories + "new-equipment-acquired"));
        var inventory = DialogManager.Instance.GetDialogByType<InventoryDialog>()!;
        inventory.SetTutorialItem(piece, material);
        yield return LeadTo<EquipmentDialog>(top =>
            top == inventory ? Guide.To(inventory.HelmetHolder)?.Saying(Stories + "enhancement-introduction") : null);
        inventory.SetTutorialItem(null);
        yield return LeadTo<EquipmentInfoDialog>(top =>
            Guide.To((top as EquipmentDialog)?.GetEquipmentHolder(holder => holder.PlayerEquipment == piece)));
        DialogManager.Instance.GetDialogByType<EquipmentDialog>()!.SetTutorialItem(null);
        yield return LeadTo<EnhanceEquipmentDialog>(top => Guide.To((top as EquipmentInfoDialog)?.EnhanceButton));

        var smith = DialogManager.Instance.GetDialogByType<EnhanceEquipmentDialog>()!;
        smith.ShowFreeCost();
        smith.SetTutorialItemID(material);
        smith.Refresh();
        yield return Lead(() => !smith.IsAlive || smith.IsEnhanceFinish, top => top != smith ? null
            : Guide.To(smith.GetEquipmentHoldersByGameDataID(material).FirstOrDefault(holder => !holder.IsChosen))
                ?? Guide.To(smith.ActionButton)?.Saying(Stories + "free-enhancement"));
    }
}

/// <summary>Closes the result and the blacksmith's gift, which stays in the inventory.</summary>
sealed class OpenLootBoxLater() : EnhanceEquipmentTutorial(TutorialCheckpoint.OpenLootBoxLater)
{
    public override IEnumerator Play() => Lead(() => Ready is EquipmentInfoDialog or MainMenuDialog, top => top switch
    {
        EnhanceEquipmentDialog { SuccessOKButton: { IsInteractable: true } ok } => new(ok) { Shade = 0 },
        ReceivedLootBoxDialog gift => new(gift.CloseButton)
        {
            Note = ("tutorial/enhance/gift-title", "tutorial/enhance/gift-message"), Shade = 0, Side = -Vector2.UnitX,
            AllowBackButton = true,
        },
        _ => null,
    });
}

sealed class ExplainEnhanceLevel() : EnhanceEquipmentTutorial(TutorialCheckpoint.ExplainEnhanceLevel)
{
    public override IEnumerator Play() => OnPiece(Press<EquipmentInfoDialog>(info =>
        new Guide(info.EquipmentHolder, info.EquipmentHolder.XPPanel) { SharesFrame = true, HasNext = true }
            .Saying(Stories + "enhancement-requirement")));
}

/// <summary>Explains the button. The piece cannot be overcharged yet, so its press opens nothing.</summary>
sealed class OverchargeButton() : EnhanceEquipmentTutorial(TutorialCheckpoint.OverchargeButton)
{
    public override IEnumerator Play() => OnPiece(Explain());

    static IEnumerator Explain()
    {
        var button = DialogManager.Instance.GetDialogByType<EquipmentInfoDialog>()!.OverchargeButton;
        button.IsBlockInput = true;
        yield return Press<EquipmentInfoDialog>(_ => Guide.To(button));
        button.IsBlockInput = false;
        yield return Tell<EquipmentInfoDialog>(Stories + "overcharge-intro");
    }
}
