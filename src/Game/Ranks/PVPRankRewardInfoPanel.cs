namespace Quenvar.Lirra.Ranks;

/// <summary>What a rank asks for and what it brings: gold for a win, and the cards and equipment that it unlocks.</summary>
public sealed class PVPRankRewardInfoPanel : Component
{
    [Element] Label rewardAmount = null!;
    [Element] SceneObject requirementPanel = null!;
    [Element] Label ratingRequire = null!;
    [Element] Label levelRequire = null!;
    [Element] ScrollView rewardScrollView = null!;
    [Element] SceneObject cardGrid = null!;
    [Element] SceneObject equipmentGrid = null!;
    [Element] Label nothingNewText = null!;
    readonly List<CardHolder> cardHolders = [];
    readonly List<EquipmentHolder> equipmentHolders = [];

    public void RefreshUI(PVPRank rank)
    {
        QuickMenuManager.Instance.ReturnActivePopup();
        rewardAmount.Text = rank.SoftCurrencyWinReward.ToText();
        requirementPanel.SetActive(rank.PVPRatingRequire > 0);
        ratingRequire.Text = rank.PVPRatingRequire.ToText();
        levelRequire.Text = "pvp-rank-info/level-required".Format(rank.PlayerLevelRequire);

        var data = GameData.Current;
        List<GameDataCard> cards = [.. data.Cards.Where(card => card.UnlockRank == rank.Rank)];
        List<GameDataEquipment> equipments = [.. data.GetGameDataEquipmentsByRank(rank.Rank)];
        Fill(cardGrid, cardHolders, cards, CreateCardHolder, (holder, card) => holder.SetCard(card));
        Fill(equipmentGrid, equipmentHolders, equipments, CreateEquipmentHolder, (holder, piece) =>
        {
            holder.SetDataEquipment(piece);
            holder.Interactable = true;
        });
        nothingNewText.Visible = cards.Count + equipments.Count == 0;
        rewardScrollView.StopMovement();
        rewardScrollView.Offset = default;
    }

    /// <summary>Holders are kept from rank to rank; those that are too many are hidden.</summary>
    static void Fill<THolder, TItem>(
        SceneObject grid, List<THolder> holders, List<TItem> items, Func<THolder> create, Action<THolder, TItem> show)
        where THolder : Component
    {
        grid.SetActive(items.Count > 0);
        while (holders.Count < items.Count)
            holders.Add(create());
        foreach (var (index, holder) in holders.Index())
            if (holder.Visible = index < items.Count)
                show(holder, items[index]);
    }

    CardHolder CreateCardHolder()
    {
        var holder = World.Layouts.Build<CardHolder>(cardGrid);
        holder.ShowsDetails = false;
        holder.Clicked += () =>
        {
            var card = holder.DataCard!;
            Select(holder, card.LocalizationName, isChosen => holder.IsChosen = isChosen,
                () => LirraDialogHelper.ShowCardInfoDialog(card.ID));
        };
        return holder;
    }

    EquipmentHolder CreateEquipmentHolder()
    {
        var holder = World.Layouts.Build<EquipmentHolder>(equipmentGrid);
        holder.Clicked += () =>
        {
            var piece = holder.GameDataEquipment!;
            Select(holder, piece.LocalizationName, isChosen => holder.IsChosen = isChosen,
                () => DialogManager.Show<EquipmentInfoDialog>(dialog => dialog.SetPreviewEquipmentInfo(piece)));
        };
        return holder;
    }

    static void Select(Component item, string nameKey, Action<bool> mark, Action showMore)
    {
        var more = new ButtonData(ButtonType.Normal, "pvp-rank-info/popup/button/more-info".Get(), showMore);
        if (QuickMenuManager.Instance.RentPopup(item, nameKey.Get(), () => mark(false), more) != null)
            mark(true);
    }
}
