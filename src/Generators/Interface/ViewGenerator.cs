using System.Linq;
using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Interface;

/// Makes the view of each panel and widget: a field for each element that it binds. What a view does besides stands in
/// a part of the class written by hand.
[Generator]
public sealed class ViewGenerator : IIncrementalGenerator
{
    const string UsualSpace = "Veyra.Gameplay.Modules.UI";

    /// They hold on to things outside of the document.
    static readonly string[] disposable =
    {
        "MButton", "MScrollView", "MGridView", "MGridViewPro", "MSlider", "MToggle", "MDropdown", "MBlurElement",
    };

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(SchemaFile.Blocks(context, "Screens.views"), (output, blocks) =>
        {
            foreach (var space in blocks.GroupBy(SpaceOf))
                output.AddSource($"{space.Key}.Views.g.cs", Write(space.Key, space));
        });

    static string SpaceOf(SchemaBlock block) => block.Name.LastIndexOf('.') is var dot && dot < 0 ? UsualSpace : block.Name.Substring(0, dot);

    static string Write(string space, System.Collections.Generic.IEnumerable<SchemaBlock> blocks)
    {
        var code = new StringBuilder($"#nullable enable\nusing Engine.Interface;\nusing Veyra.Framework.UI;\n\nnamespace {space};\n\n");
        foreach (var block in blocks)
        {
            var bound = block.Entries.Where(entry => entry[0] != "-").ToArray();
            code.Append($"public partial class {block.Name.Substring(block.Name.LastIndexOf('.') + 1)}View : UIView\n{{\n");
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
