using Quenvar.Engine;
using Quenvar.Lirra.Data;
using Quenvar.Localization;

namespace Quenvar.Lirra.Battles;

/// <summary>One suggestion.</summary>
public sealed class GetStrongerUIElement : Component
{
    [Element] Label header = null!;
    [Element] Label description = null!;
    [Element] Button button = null!;

    public void Init(GetStrongerConfig config, Action<GetStrongerConfig> chosen)
    {
        header.Text = config.HeaderLocalizationKey.Get();
        description.Text = config.DescriptionLocalizationKey.Get();
        button.Text = config.ButtonTextLocalizationKey.Get();
        button.Clicked += () => chosen(config);
    }
}
