namespace Quenvar.Lirra.Server;

// The deeds that cross from one feature to another.

/// <summary>A new account, equipped and caught up. <see cref="PlayerSignedIn"/> follows.</summary>
sealed record PlayerRegistered : Deed;

/// <summary>Changes made now reach the game in the sign-in reply; pushed events do not.</summary>
sealed record PlayerSignedIn : Deed;

sealed record PlayerSignedOut : Deed;

/// <summary>A fight of any kind but a boss fight or a custom match. A lesson counts as ranked, and only the first time.</summary>
/// <param name="State">The outcome that counts: a player who left has lost.</param>
sealed record MatchEnded(MatchKind Kind, BattleWinState State, BattleResult Result) : Deed
{
    public bool HasLeft { get; init; } = Result.PlayerDisconnected;
    public bool IsWin => State == BattleWinState.Win;
}

sealed record ChapterAutoCompleted(string ChapterID) : Deed;

sealed record EnergySpent(int Amount) : Deed;

sealed record BossDamaged(int Damage) : Deed;

sealed record CardUpgraded(PlayerCard Card) : Deed;

/// <param name="AddedCards">How many of its cards the deck lacked before.</param>
sealed record DeckSaved(int AddedCards) : Deed;

sealed record EquipmentEnhanced(PlayerEquipment Equipment) : Deed;

sealed record EquipmentOvercharged(PlayerEquipment Equipment) : Deed;

sealed record EquipmentSold(PlayerEquipment Equipment) : Deed;

/// <summary>A reward after resolving, whether it was kept or converted into currency. The season adds an experience boost here.</summary>
sealed record RewardGranted(RewardData Reward) : Deed;

sealed record LootBoxOpened(PlayerLootBox Box) : Deed;

/// <summary>The claim of a regular or sponsor quest.</summary>
sealed record QuestClaimed(string QuestID) : Deed;

sealed record ClanJoined(string ClanID) : Deed;

/// <summary>The player has left or was kicked.</summary>
sealed record ClanLeft(string ClanID) : Deed;

sealed record CardsDonated(int Amount) : Deed;

/// <summary>New messages are in the inbox.</summary>
sealed record MailReceived(IReadOnlyList<PlayerInboxItem> Messages) : Deed;

/// <summary>The first save of a checkpoint.</summary>
sealed record TutorialCheckpointSaved(string Checkpoint) : Deed;
