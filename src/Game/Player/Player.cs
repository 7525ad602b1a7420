using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.PlayerManagement;

/// <summary>A player, signed in or an opponent, with the managers for his items.</summary>
public sealed class Player
{
    public Player(PlayerData data)
    {
        Data = data;
        CardManager = new(this);
        EquipmentManager = new(this);
        PresetManager = new(this);
        EquipmentSkinManager = new(this);
        UserSegmentManager = new(this);
        SeenItems = new(data);
        CampaignManager = new(this);
    }

    public PlayerData Data { get; }
    public LirraUser Profile => Data.User;
    public bool IsCurrentPlayer => CurrentPlayer.Exists && CurrentPlayer.Player == this;

    public CardManager CardManager { get; }
    public EquipmentManager EquipmentManager { get; }
    public PresetManager PresetManager { get; }
    public EquipmentSkinManager EquipmentSkinManager { get; }
    public UserSegmentManager UserSegmentManager { get; }
    public SeenItems SeenItems { get; }
    public CampaignManager CampaignManager { get; }

    /// <summary>A new rank that the ladder has not shown yet.</summary>
    public RankUpData? RankUpData { get; set; }
}
