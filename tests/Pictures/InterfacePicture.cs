using Content;
using Engine.Assets;
using Engine.Interface;
using Veyra.Framework.UI;

namespace PicturesTests;

/// Shows a document and its sheet, which lie beside the test, over an empty scene.
public abstract class InterfacePicture : PictureTest
{
    protected static Root Root { get; } = new();

    protected Element Open(string name)
    {
        var root = FindRoot();
        new ContentBuild(Path.Combine(root, "content"), Path.Combine(root, "artifacts/content"), Menu.Steps, Menu.Recipes).Run();
        AssetStore.Open("content", new ContentFolder(Path.Combine(root, "artifacts/content")));
        Tags.AddFrom(typeof(MButton).Assembly);
        var folder = Path.Combine(root, "tests/Pictures");
        var shown = new LayoutDocument(name, File.ReadAllText(Path.Combine(folder, $"{name}.xml")), Report).Make(Report);
        shown.Style.Width = shown.Style.Height = Length.Percent(100);
        shown.AddSheet(new StyleSheet(File.ReadAllText(Path.Combine(folder, $"{name}.css")), Report));
        Root.Add(shown);
        Roots.Show(Root);
        return shown;

        void Report(int line, string fault) => Log.Error($"{name}({line}): {fault}.");
    }
}
