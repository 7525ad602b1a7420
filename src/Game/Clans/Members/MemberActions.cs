/*
 * Offers role changes and the kick for one clan member as button data, used by the quick menu of
 * the member list and by EditMemberPopup. Whether a button is enabled is settled when it is made;
 * a click then picks the question or the refusal to show, and the clan is called after the player
 * confirms. The buttons rest on the target record they were given, so they become outdated when
 * that member's role changes.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>What the player can do to one member, as buttons that check and confirm before they send.</summary>
sealed class MemberActions(PlayerClan clan, ClanMemberData target)
{
    const string Texts = "clans/edit-member-popup/";

    /// <summary>
    /// A player without a role gets a disabled button, since null is not true.
    /// </summary>
    public ButtonData Offer(Role newRole, string textKey) => new(
        clan.PlayerRole?.CanChangeRole(target.Role, newRole) == true ? ButtonType.Normal : ButtonType.Disabled,
        textKey.Format(newRole.GetName()), () => ChangeRole(newRole));

    public ButtonData OfferKick(Role viewer) =>
        new(viewer.CanKick(target.Role) ? ButtonType.Cancel : ButtonType.Disabled, $"{Texts}kick-button".Get(), Kick);

    void ChangeRole(Role newRole)
    {
        // Leader is tested first, because it outranks the other roles too and would otherwise get
        // the ordinary promotion question.
        var question = newRole == Role.Leader ? "promote-leader" : newRole.Outranks(target.Role) ? "promote-confirm" : "demote-confirm";
        Confirm(question, () => clan.ChangeMemberRole(target, newRole), newRole.GetName());
    }

    void Kick()
    {
        // The time stamp may be null. Then wait is null as well, its comparison with zero is false
        // and no cooldown applies. With a stamp of 10:30 and a server time of 10:10, 20 minutes
        // remain.
        var wait = CurrentPlayer.Profile.ClanKickTimeStamp - BackendService.Instance.ServerDateTime;
        if (!clan.CanReduceMemberCount())
            ClanPopups.ShowCannotKick();
        else if (target.Online && clan.IsInEvent())
            LirraDialogHelper.Explain($"{Texts}unable-to-kick-minimum-title", $"{Texts}unable-to-kick-online-tournament-message");
        else if (wait > TimeSpan.Zero)
            LirraDialogHelper.Explain(
                $"{Texts}kick-cooldown-title", $"{Texts}kick-cooldown-message", ClanPopups.FormatCooldown(wait.Value));
        else
            Confirm("kick-confirm", () => clan.KickPlayer(target.PlayerID));
    }

    void Confirm(string question, Action confirmed, string roleName = "") =>
        ClanPopups.Confirm($"{Texts}{question}-title", $"{Texts}{question}-message".Format(target.PlayerName, roleName), confirmed);
}

/// <summary>The member actions as a popup of their own, with a button for every other role. Only the gallery shows it.</summary>
public sealed class EditMemberPopup : ClanLirraDialog
{
    [Element] ClanMemberFrame memberItem = null!;
    [Element] Column manageButtons = null!;
    [Element] Button closeButton = null!;

    public void InitMemberInfo(ClanMemberData member, PlayerClan clan)
    {
        memberItem.Setup(member.PlayerName, member.PlayerLevel, member.Role.GetName());
        closeButton.Clicked += OnBackButton;
        var actions = new MemberActions(clan, member);
        var choices = Enum.GetValues<Role>().Where(role => role != member.Role).Select(role =>
            actions.Offer(role, role.Outranks(member.Role)
                ? "clans/edit-member-popup/promote-button" : "clans/edit-member-popup/demote-button"));
        // A player without a role is treated as a plain Member when the kick is judged.
        foreach (var choice in choices.Append(actions.OfferKick(clan.PlayerRole ?? Role.Member)))
        {
            var button = manageButtons.Object.Create(choice.Text).Add<Button>();
            button.Style = choice.Type == ButtonType.Cancel ? "danger" : "secondary";
            button.Text = choice.Text;
            button.Interactable = choice.Type != ButtonType.Disabled;
            button.Clicked += choice.Action;
        }
        // The buttons were made for the role that the member had.
        Follow(() =>
        {
            // A member who has left gives null, which differs from the old role too, so the popup
            // closes in that case as well.
            if (clan.GetMemberByID(member.PlayerID)?.Role != member.Role)
                Close();
        }, clan.MembersUpdated);
    }
}
