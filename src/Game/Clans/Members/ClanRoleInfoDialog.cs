/*
 * Builds one ClanRoleInfoItem for each value of Role when the dialog is created, in the order of
 * the enum's values, so a role added to the enum gets its entry without a change here.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>Explains the four roles.</summary>
public sealed class ClanRoleInfoDialog : ClanLirraDialog
{
    [Element] Column contentRoot = null!;
    [Element] Button closeButton = null!;

    protected override void OnCreated()
    {
        closeButton.Clicked += OnBackButton;
        foreach (var role in Enum.GetValues<Role>())
            World.Layouts.Build<ClanRoleInfoItem>(contentRoot.Object).Show(role);
    }
}

public sealed class ClanRoleInfoItem : Component
{
    [Element] Icon icon = null!;
    [Element] Label roleName = null!;
    [Element] Label description = null!;

    public void Show(Role role)
    {
        role.ShowIn(icon, roleName);
        description.Text = role.GetDescription();
    }
}
