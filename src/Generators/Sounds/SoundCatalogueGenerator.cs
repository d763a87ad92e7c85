/*
 * Turns a text table of sounds into static methods of the partial class AudioManager. Write goes
 * through the lines: an unindented one sets the current table and key, and each indented one below
 * it becomes a method through WriteOperation. Each generated method looks up a row of the table
 * and runs its steps on columns of that row. The output has a fixed name, so a project can have
 * one such table file.
 */
using System;
using System.IO;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Generators.Sounds;

/// <summary>Generates the named sound methods of the audio manager from their table. The head of the table explains its format.</summary>
[Generator]
public sealed class SoundCatalogueGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(
            context.AdditionalTextsProvider.Where(static file => Path.GetExtension(file.Path) == ".sounds")
                .Select(static (file, cancel) => file.GetText(cancel)!.ToString()),
            static (output, text) => output.AddSource("SoundCatalogue.g.cs", Write(text)));

    static string Write(string text)
    {
        var code = new StringBuilder("#nullable enable\nusing System.Numerics;\nusing Veyra.Config;\n\nnamespace Veyra.Stage.Audio;\n\n"
            + "public sealed partial class AudioManager\n{\n");
        var (table, key) = ("", "");
        // TrimEnd also removes the carriage return of Windows line endings. A # starts a comment
        // only as the first character of a line.
        foreach (var line in text.Split('\n').Select(static line => line.TrimEnd()).Where(static line => line.Length > 0 && line[0] != '#'))
            if (line[0] != ' ')
            {
                var words = line.Split(' ');
                (table, key) = (words[0], words.Length > 1 ? words[1] : "");
            }
            else
                WriteOperation(code, table, key, line.Trim());
        return code.Append("}\n").ToString();
    }

    static void WriteOperation(StringBuilder code, string table, string key, string line)
    {
        // The line needs a space after the name. "Fire on shot, stop loop" gives the name Fire and
        // the steps [on, shot] and [stop, loop].
        var name = line.Substring(0, line.IndexOf(' '));
        var steps = line.Substring(name.Length + 1).Split(new[] { ", " }, StringSplitOptions.None)
            .Select(static step => step.Split(' ')).ToArray();
        // Methods for a table with keys get the object that makes the sound, unless a step plays without a position ("play") or at a place
        // ("at").
        var isOnThing = key.Length > 0 && !steps.Any(static step => step[0] is "play" or "at");
        // Parameters that don't apply are empty strings, which the next statement drops so that no
        // stray commas appear.
        var parameters = new[]
        {
            key.Length > 0 ? $"int {key}" : "", isOnThing ? "Engine.SceneObject emitter" : "",
            steps.Any(static step => step[0] == "at") ? "Vector3 place"
            : "", steps.Any(static step => step[0] == "set") ? "float value" : "",
        };
        var list = string.Join(", ", parameters.Where(static parameter => parameter.Length > 0));
        code.Append($"    public static void {name}({list})\n    {{\n"
            + $"        if (RowOf(ConfigLoader.{table}Map{(key.Length > 0 ? ", " + key : "")}) is not {{ }} row)\n            return;\n");
        // "on", "once" and "set" use the emitter, so their output compiles only if isOnThing
        // holds. An unknown step becomes an #error line, which reports the mistake when the
        // generated code is compiled.
        foreach (var step in steps)
            code.Append("        ").Append(step[0] switch
            {
                "play" => $"Play2DAudio(row.{step[1]});",
                "on" => $"PlayIfNamed(row.{step[1]}, emitter);",
                "once" => $"Play3DAudioAtNoOverlapping(row.{step[1]}, emitter);",
                "at" => $"PlayIfNamed(row.{step[1]}, place);",
                "stop" => isOnThing ? $"StopAudioOnGameObject(emitter, row.{step[1]});" : $"Stop2DAudio(row.{step[1]});",
                "set" => $"SetRtpcValue(row.{step[1]}, value, emitter);",
                _ => $"#error {name}: there is no '{step[0]}'",
            }).Append('\n');
        code.Append("    }\n\n");
    }
}
