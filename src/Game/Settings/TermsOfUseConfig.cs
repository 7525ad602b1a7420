using Quenvar.Build;
using Quenvar.Configs;

namespace Quenvar.Lirra.SettingsManagement;

public enum LinkType { TermsOfUse, PrivacyPolicy, PersonalInformation }

/// <summary>The publisher's legal pages.</summary>
public static class TermsOfUseConfig
{
    public static void OpenURL(LinkType type) => ServerAddress.OpenPage(
        ConfigsHelper.GetEnvironmentConfig<Dictionary<LinkType, string>>(GameEnvironment.Region, nameof(TermsOfUseConfig))![type]);
}

/// <summary>The links to the legal pages in the settings.</summary>
public sealed class TermsOfUseExtends : Component
{
    [Element] Button termsOfUseButton = null!;
    [Element] Button policyButton = null!;
    [Element] Button infoButton = null!;

    protected override void OnWake()
    {
        termsOfUseButton.Clicked += () => TermsOfUseConfig.OpenURL(LinkType.TermsOfUse);
        policyButton.Clicked += () => TermsOfUseConfig.OpenURL(LinkType.PrivacyPolicy);
        infoButton.Visible = Build.GameEnvironment.TermPersonalInfo;
        infoButton.Clicked += () => TermsOfUseConfig.OpenURL(LinkType.PersonalInformation);
    }
}
