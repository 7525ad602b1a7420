namespace Quenvar.Lirra.Clans;

/// <summary>Names a member in a list. It stays the same while the member's record is replaced.</summary>
public sealed record MemberKey(Clan Clan, string PlayerID);

/// <summary>A row about one member, with portrait, name and role.</summary>
public abstract class MemberRow : ListRow<MemberKey>
{
    [Element] Portrait portrait = null!;
    [Element] Label playerNameText = null!;
    [Element] Label playerRoleText = null!;

    protected Clan Clan => Item.Clan;
    protected Label RoleText => playerRoleText;

    /// <summary>Null for a member who has just left.</summary>
    public ClanMemberData? Member => Clan.GetMemberByID(Item.PlayerID);

    /// <summary>Lists members. While they stay the same ones, the rows stay too, and so does a press on one of their buttons.</summary>
    public static void ShowAll(VirtualList<MemberKey> list, Clan clan, IEnumerable<ClanMemberData> members)
    {
        MemberKey[] keys = [.. members.Select(member => new MemberKey(clan, member.PlayerID))];
        if (!keys.SequenceEqual(list.Items))
            list.Items = keys;
        else
            foreach (var row in list.Rows.Cast<MemberRow>())
                row.OnShown(row.Item);
    }

    protected sealed override void OnShown(MemberKey item)
    {
        if (Member is not { } member)
            return;
        portrait.Show(member.PlayerID, member.Look);
        playerNameText.Text = member.PlayerName;
        playerRoleText.Text = member.Role.GetName();
        Show(member);
    }

    protected abstract void Show(ClanMemberData member);
}
