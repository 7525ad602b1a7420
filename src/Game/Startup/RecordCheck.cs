using Quenvar.ErrorTracker;
using Quenvar.Forge;
using Quenvar.Json;
using Quenvar.Lirra.Ads;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.SettingsManagement;

namespace Quenvar.Lirra.Startup;

/// <summary>Reads the authored files that the game opens late, so that "lirra check" finds their unknown members too.</summary>
public static class RecordCheck
{
    public static IEnumerable<string> Findings(GameData data)
    {
        var look = ContentFiles.PathOf("look");
        return
        [
            .. Read<AnimationCameraMap>("look/cameraMoves"), .. Read<Dictionary<string, CameraShot>>("look/cameraShots"),
            .. Read<BattleCameras>("look/cameras"), .. Read<Dictionary<string, Person>>("look/people"),
            .. Read<RankIconVFXStyles>("look/rankIcons"),
            .. Try(() => RecipeFile.Read<Dictionary<string, Figures.CardView>>(look, "cards.json")), .. Try(() => new BoxBuilder(look)),
            .. ReadConfig<AnalyticsSettings>("AnalyticsSettings"), .. ReadConfig<ErrorTrackerSettings>("ErrorTrackerConfig"),
            .. ReadConfig<QualityRequirement[]>("QualityRequirementSettings"), .. ReadConfig<SignedConfigSettings>("QVConfig"),
            .. ReadConfig<RemoteConfigSettings>("RemoteConfigSettings"),
            .. ReadConfig<Dictionary<LinkType, string>>("TermsOfUseConfig"),
            .. from film in ShortFilm.All
               where !data.BattleScenes.Any(arena => arena.Scene.Key == film.Arena)
               select $"The film {film.ID} has the arena \"{film.Arena}\", which does not exist.",
        ];
    }

    static IEnumerable<string> Read<T>(string name) => Try(() => AuthoredFile.Read<T>(ContentFiles.PathOf(name + ".json")));
    static IEnumerable<string> ReadConfig<T>(string name) => Read<T>($"Config/Regions/Default/live/{name}");

    static IEnumerable<string> Try(Func<object?> read) => AuthoredFile.Try(() =>
    {
        read();
        return [];
    });
}
