using System.Net;
using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>The server's own web pages: "content/pages/NAME.LANGUAGE.html" is the body, "frame.html" what stands around each.</summary>
sealed class WebPages(string contentFolder)
{
    readonly string folder = Path.Combine(contentFolder, "pages");

    /// <summary>A page in a language, or in the default one. The values are encoded and put in place of their "{keys}".</summary>
    public HttpAnswer Find(string name, string? language, params (string Key, string Value)[] values)
    {
        // Names come from outside, so they are compared with the files that exist and never made into a path.
        var files = Directory.GetFiles(folder).ToDictionary(path => Path.GetFileName(path));
        if (!files.ContainsKey($"{name}.{language}.html"))
            language = GameData.DefaultLanguageCode;
        if (!files.TryGetValue($"{name}.{language}.html", out var file))
            return HttpAnswer.NotFound;
        var body = values.Aggregate(File.ReadAllText(file),
            (text, value) => text.Replace($"{{{value.Key}}}", WebUtility.HtmlEncode(value.Value)));
        var page = File.ReadAllText(files["frame.html"]).Replace("{language}", language).Replace("{body}", body)
            .Replace("{version}", Build.BuildInfo.GetBuildNumber());
        return new(HttpStatusCode.OK, Encoding.UTF8.GetBytes(page), "text/html; charset=utf-8");
    }
}
