using System.Xml.Linq;
using Quenvar.Json;

namespace Quenvar.Engine;

/// <summary>Finds states and children that authored motions name and that do not exist.</summary>
public static class AnimationCheck
{
    public static IEnumerable<string> Findings(string uiFolder)
    {
        var children = Directory.GetFiles(uiFolder, "*.xml", SearchOption.AllDirectories)
            .SelectMany(layout => XDocument.Load(layout).Descendants().Attributes("name").Select(name => name.Value)).ToHashSet();
        return from path in Directory.GetFiles(uiFolder, "*.json", SearchOption.AllDirectories)
               where Path.GetFileName(path) != "style.json"
               from finding in AuthoredFile.Try(() => Check(path, children))
               select finding;
    }

    static IEnumerable<string> Check(string path, HashSet<string> children)
    {
        var machine = AuthoredFile.Read<AnimationMachine>(path);
        var states = machine.Transitions.SelectMany(transition => new[] { transition.From, transition.To }).Append(machine.Start)
            .Where(state => state != "" && !machine.States.ContainsKey(state));
        return from name in states.Concat(machine.States.Values.SelectMany(ChildrenOf).Except(children))
               let line = Array.FindIndex(File.ReadAllLines(path), text => text.Contains(name)) + 1
               select $"{AuthoredFile.NameOf(path)}({line}): there is no \"{name}\"";
    }

    static IEnumerable<string> ChildrenOf(AnimationClip clip) =>
        clip.Children.SelectMany(child => child.Key.Split('/').Concat(ChildrenOf(child.Value)));
}
