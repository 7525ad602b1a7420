using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Tutorial;

/// <summary>Leads into the shop, where the next set begins.</summary>
sealed class ShopDirect() : TutorialSequence(TutorialSetType.ShopDirect, TutorialCheckpoint.ShopDirect)
{
    public override IEnumerator Play()
    {
        if (!TutorialCondition.FreeLootboxAvailable.IsConditionMet())
            yield break;
        yield return LeadTo<ShopDialog>(top =>
            ToMenuButton<ShopButton>(top)?.Saying("tutorial/free-gacha/story-weapon-master-loot-box-introduction"));
    }
}

/// <summary>The first card box is free; the shop itself shows it so.</summary>
sealed class ShopBuyFreeGacha() : TutorialSequence(TutorialSetType.Shop, TutorialCheckpoint.ShopBuyFreeGacha)
{
    static bool IsBought => !TutorialCondition.FreeLootboxAvailable.IsConditionMet();

    public override IEnumerator Play()
    {
        if (IsBought)
            yield break;
        yield return Open<ShopDialog>(() => DialogManager.Show<ShopDialog>());
        yield return Choose<ShopDialog>(shop => shop.GetTabToggle(ShopPanelType.Artifacts));
        yield return Choose<ShopDialog>(shop => shop.GetSubMenuToggle((int)ArtifactShopPanel.ArtifactFilter.Card));
        yield return Lead(() => IsBought, top => top switch
        {
            ShopDialog shop => Guide.To((shop.GetCurrentPanel() as ArtifactShopPanel)?.GetTutorialLootboxItem().BuyButton)
                ?.Saying("tutorial/free-gacha/story-weapon-master-free"),
            ShopConfirmationPopup question => new(question.YesButton) { Shade = 0, Side = Vector2.UnitX },
            _ => null,
        });
    }
}

sealed class ShopOpenFreeGacha() : TutorialSequence(TutorialSetType.Shop, TutorialCheckpoint.ShopOpenFreeGacha)
{
    public override IEnumerator Play() => Lead(() => !IsOpen<ReceivedLootBoxDialog>(), SequenceQuest1OpenLootBox.ToOpenButton);
}
