using System.Net;
using System.Text;
using System.Text.RegularExpressions;

namespace Quenvar.Lirra.Server;

/// <summary>The server's own web pages: "content/pages/NAME.LANGUAGE.html" is the body, "frame.html" what stands around each.</summary>
sealed partial class WebPages(string contentFolder)
{
    /// <summary>The page of the server's own address.</summary>
    public const string Start = "about";

    /// <summary>The page of every address that leads nowhere.</summary>
    public const string Missing = "missing";

    /// <summary>Each page links to these.</summary>
    static readonly string[] linked = [Start, "help", "ring", "rules", "terms", "privacy"];

    readonly string folder = Path.Combine(contentFolder, "pages");

    [GeneratedRegex("<h1>(?<title>.*?)</h1>")] private static partial Regex Heading { get; }
    [GeneratedRegex(@"\{[a-z]+\}")] private static partial Regex EmptyPlace { get; }

    /// <summary>A page in a language, or in the default one. The values are encoded and put in place of their "{keys}".</summary>
    public HttpAnswer Find(string name, string? language, params (string Key, string Value)[] values)
    {
        // Names come from outside, so they are compared with the files that exist and never made into a path.
        var files = Directory.GetFiles(folder).ToDictionary(path => Path.GetFileName(path));
        if (!files.ContainsKey($"{name}.{language}.html"))
            language = GameData.DefaultLanguageCode;
        if (!files.TryGetValue($"{name}.{language}.html", out var file))
            return HttpAnswer.NotFound;
        var body = values.Aggregate(File.ReadAllText(file).Replace("{version}", Build.BuildInfo.GetBuildNumber()),
            (text, value) => text.Replace($"{{{value.Key}}}", WebUtility.HtmlEncode(value.Value)));
        // The page of a player's vouchers has no address without their number.
        if (EmptyPlace.IsMatch(body))
            return HttpAnswer.NotFound;
        var links = from other in linked
                    where other != name && files.ContainsKey($"{other}.{language}.html")
                    let title = TitleOf(File.ReadAllText(files[$"{other}.{language}.html"]))
                    select $"<a href=\"/pages/{other}?language={language}\">{title}</a>";
        var page = File.ReadAllText(files["frame.html"]).Replace("{style}", File.ReadAllText(files["frame.css"]))
            .Replace("{language}", language).Replace("{title}", TitleOf(body)).Replace("{links}", string.Join('\n', links))
            .Replace("{body}", body);
        return new(HttpStatusCode.OK, Encoding.UTF8.GetBytes(page), "text/html; charset=utf-8");
    }

    static string TitleOf(string body) => Heading.Match(body).Groups["title"].Value.Replace("&shy;", "");
}
