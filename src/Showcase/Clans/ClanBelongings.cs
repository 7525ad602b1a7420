using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Makes the player a long-standing co-leader of the first clan.</summary>
sealed class ClanBelongings() : Belongings(Life.InClan)
{
    public const string ClanID = "C-01";

    /// <summary>Clan events need the membership.</summary>
    public override int Order => -1;

    public override void Give(Account player) =>
        Feature<Memberships>().Add(player, Feature<ClanRegistry>().Get(ClanID), Role.CoLeader, Now.AddDays(-30));
}
