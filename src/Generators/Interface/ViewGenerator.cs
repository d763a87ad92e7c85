using System;
using System.Linq;
using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Interface;

/// <summary>
/// Generates the view class of each panel and widget, with a field for each element that it binds. Additional members are in hand-written
/// partial classes.
/// </summary>
[Generator]
public sealed class ViewGenerator : IIncrementalGenerator
{
    /// <summary>Element types that the view has to dispose, because they hold resources outside the document.</summary>
    static readonly string[] disposable =
    {
        "MButton", "MScrollView", "MGridView", "MGridViewPro", "MSlider", "MToggle", "MDropdown", "MBlurElement",
    };

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(SchemaFile.Each(context, ".views"), (output, file) =>
        {
            var space = SpaceOf(file.Path);
            output.AddSource($"{space}.Views.g.cs", Write(space, file.Blocks));
        });

    /// <summary>Returns the namespace of the file's folder.</summary>
    static string SpaceOf(string path)
    {
        var folder = System.IO.Path.GetDirectoryName(path)!.Replace('\\', '/');
        return "Veyra." + folder.Substring(folder.LastIndexOf("/Game/", StringComparison.Ordinal) + "/Game/".Length).Replace('/', '.');
    }

    static string Write(string space, System.Collections.Generic.IEnumerable<SchemaBlock> blocks)
    {
        var code = new StringBuilder($"#nullable enable\nusing Engine.Interface;\nusing Veyra.Base.Interface;\n\nnamespace {space};\n\n");
        foreach (var block in blocks)
        {
            var bound = block.Entries.Where(entry => entry[0] is not ("-" or "motions" or "particles")).ToArray();
            code.Append($"public partial class {block.Name}View : UIView\n{{\n");
            foreach (var entry in bound)
                code.Append($"    public {entry[1]} {entry[0]} = null!;\n");
            code.Append("\n    public override void Init(Element root)\n    {\n");
            foreach (var entry in bound)
                code.Append($"        {entry[0]} = Find<{entry[1]}>(root, \"{entry[2]}\");\n");
            code.Append("        OnInit(root);\n    }\n\n    public override void Dispose()\n    {\n        OnDispose();\n");
            foreach (var entry in bound.Where(entry => disposable.Contains(entry[1])))
                code.Append($"        {entry[0]}?.Dispose();\n");
            code.Append("    }\n\n    partial void OnInit(Element root);\n\n    partial void OnDispose();\n}\n\n");
        }
        return code.ToString();
    }
}
