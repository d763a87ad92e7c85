using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;

namespace Generators.Input;

/// <summary>
/// Generates a property for each map and action of the key table, so that a misspelt name doesn't compile, and for each map an interface
/// with all of its actions.
/// </summary>
[Generator]
public sealed class InputActionGenerator : IIncrementalGenerator
{
    /// <summary>Matches a map (name and actions) or an action (name, type and the events that it raises).</summary>
    static readonly Regex named =
        new("\"name\":\\s*\"([^\"]+)\",\\s*\"(actions|type)\"(?:: \"\\w+\"((?:, \"(?:event|released|held)\": \"\\w+\")+))?");

    static readonly Regex raised = new("\"(\\w+)\": \"(\\w+)\"");

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(
            context.AdditionalTextsProvider.Where(static file => Path.GetFileName(file.Path) == "PlayerControls.json")
            .Select(static (file, cancel) => file.GetText(cancel)!.ToString()),
            static (output, json) => output.AddSource("PlayerControls.g.cs", Write(json)));

    static string Write(string json)
    {
        var maps = new List<(string Name, List<string> Actions)>();
        var events = new StringBuilder();
        foreach (Match match in named.Matches(json))
            if (match.Groups[2].Value == "actions")
                maps.Add((match.Groups[1].Value, new List<string>()));
            else
            {
                var (map, actions) = maps[maps.Count - 1];
                actions.Add(match.Groups[1].Value);
                foreach (Match name in raised.Matches(match.Groups[3].Value))
                    events.Append(Raise($"{map}.{Identifier(match.Groups[1].Value)}", name.Groups[1].Value, "InputEventId."
                        + name.Groups[2].Value));
            }

        var code = new StringBuilder(
            "#nullable enable\nusing Engine.Input;\n\nnamespace Veyra.Base.Input;\n\n"
            + "public sealed class PlayerControls : InputActions\n{\n    public PlayerControls(string json) : base(json)\n    {\n");
        foreach (var (map, _) in maps)
            code.Append($"        {map} = new {map}Actions(this[\"{map}\"]);\n");
        code.Append("    }\n\n    /// <summary>Lets actions raise the events that the table gives for them.</summary>\n"
            + "    public void RaiseIn(EventCenter events)\n    {\n").Append(events).Append("    }\n");
        foreach (var (map, actions) in maps)
        {
            code.Append($"\n    public {map}Actions {map} {{ get; }}\n\n    public sealed class {map}Actions(InputActionMap map)\n"
                + $"    {{\n");
            foreach (var action in actions)
                code.Append($"        public InputAction {Identifier(action)} {{ get; }} = map[\"{action}\"];\n");
            code.Append("        public bool IsEnabled { get => map.IsEnabled; set => map.IsEnabled = value; }\n"
                + "        public InputActionMap Get() => map;\n");
            code.Append($"        public void AddCallbacks(I{map}Actions instance) => "
                + $"map.AddCallbacks(instance, {string.Join(", ", actions.Select(action => "instance.On" + Identifier(action)))});\n");
            code.Append($"        public void RemoveCallbacks(I{map}Actions instance) => map.RemoveCallbacks(instance);\n    }}\n\n"
                + $"    public interface I{map}Actions\n    {{\n");
            foreach (var action in actions)
                code.Append($"        void On{Identifier(action)}(InputAction action);\n");
            code.Append("    }\n");
        }
        return code.Append("}\n").ToString();
    }

    /// <summary>
    /// Returns the code that raises an event. "event" raises it when the action is performed, "released" when its control is released. Any
    /// other word raises it twice: with true at the press and with false at the release.
    /// </summary>
    static string Raise(string action, string when, string name) => when switch
    {
        "event" => $"        {action}.Performed += _ => events.SendEvent({name});\n",
        "released" => $"        {action}.Canceled += _ => events.SendEvent({name});\n",
        _ => $"        {action}.Started += _ => events.SendEvent({name}, true);\n"
            + $"        {action}.Canceled += _ => events.SendEvent({name}, false);\n",
    };

    static string Identifier(string name)
    {
        var letters = name.Replace(" ", "").Replace("/", "");
        return char.IsDigit(letters[0]) ? "_" + letters : letters;
    }
}
