using Quenvar.Localization;

namespace Quenvar.Engine;

/// <summary>Builds every layout and draws it once, to find broken references and texts that do not fit.</summary>
public static class LayoutCheck
{
    /// <summary>Code fills the countdowns. This one is as long as most of them get.</summary>
    static readonly TimeSpan longCountdown = new(0, 59, 59);

    /// <summary>Returns every problem with its file and line. The world must not be used for anything else.</summary>
    public static IReadOnlyList<string> Run(World world)
    {
        List<string> problems =
        [
            .. from same in ComponentMap.ByName(AppDomain.CurrentDomain.GetAssemblies())
               where same.DistinctBy(type => type.Namespace).Count() > 1
               select $"Layouts cannot tell these apart: {string.Join(", ", same)}",
            .. FindWithoutLayout(world.Layouts),
        ];
        world.Layouts.ProblemFound += problems.Add;
        using var scope = world.Enter();
        foreach (var name in world.Layouts.Names.Order(StringComparer.Ordinal))
        {
            using var reports = new ThreadReports();
            var canvas = world.Create(name);
            canvas.Add<Canvas>();
            try
            {
                ShowAll(world.Layouts.Build(name, canvas));
                foreach (var timer in canvas.GetAllInChildren<Label>().Where(IsEmptyCountdown))
                    timer.Text = TimeFormat.Format(longCountdown, TimeFormat.Component.Auto);
                world.Screen.Draw();
                foreach (var item in world.Screen.Items)
                    if (item.Picture != null && !world.Screen.Painter.Knows(item.Picture))
                        problems.Add($"{name} shows {item.Picture}, which does not exist");
                problems.AddRange(canvas.GetAllInChildren<Label>().Where(label => label.IsCutOff)
                    .Select(label => $"{name} has no room for \"{label.Text}\" in {label.Object.Name}"));
            }
            catch (Exception e)
            {
                problems.Add($"{name} fails with {e.GetType().Name}: {e.Message}");
            }
            canvas.DestroyNow();
            problems.AddRange(reports.Except(problems).Select(report => $"{name} logs: {report}").ToArray());
        }
        world.Layouts.ProblemFound -= problems.Add;
        return [.. problems.Distinct()];
    }

    /// <summary>Only the layout of a class fills its elements.</summary>
    static IEnumerable<string> FindWithoutLayout(LayoutFiles layouts)
    {
        var filled = layouts.Names.Select(layouts.RootType).ToHashSet();
        return from type in ComponentMap.ByName(AppDomain.CurrentDomain.GetAssemblies()).SelectMany(same => same)
               where ComponentMap.Of(type).Elements.Count > 0 && !filled.Contains(type)
               select $"{type.Name} has elements, but no layout";
    }

    static bool IsEmptyCountdown(Label label) =>
        label.Text.Length == 0 && label.Object.Name.EndsWith("timerText", StringComparison.OrdinalIgnoreCase);

    static void ShowAll(SceneObject node)
    {
        node.SetActive(true);
        foreach (var child in node.Children)
            ShowAll(child);
    }
}
