using Content;
using Engine.Assets;
using Engine.Interface;

namespace PicturesTests;

/// <summary>Base of pictures of a part of the interface over an empty scene.</summary>
public abstract class InterfacePicture : PictureTest
{
    readonly Root root = new();

    /// <summary>Opens a document and its style sheet from the tests' folder.</summary>
    protected Element Open(string name)
    {
        Prepare();
        var folder = Path.Combine(FindRoot(), "tests/Pictures");
        var shown = new LayoutDocument(name, File.ReadAllText(Path.Combine(folder, $"{name}.xml")), Report).Make(Report);
        shown.AddSheet(new StyleSheet(File.ReadAllText(Path.Combine(folder, $"{name}.css")), Report));
        return Add(shown, root);

        void Report(int line, string fault) => Log.Error($"{name}({line}): {fault}.");
    }

    /// <summary>Opens a screen of the game, or a widget in a group of an open screen.</summary>
    protected Element Place(string name, Element? screen = null, string group = "")
    {
        Prepare();
        var made = Layouts.Get($"UI/Group_PC/{name}.uxml").Make();
        return screen == null ? Add(made, root) : Add(made, Find<Element>(screen, group));
    }

    protected void Show(Element element)
    {
        Prepare();
        root.Add(element);
    }

    /// <summary>Places an element, in units of the canvas. Without a size the element takes as much as it needs.</summary>
    protected Element Show(Element element, float x, float y, float? width = null, float? height = null)
    {
        Show(element);
        element.Style.Position = Position.Absolute;
        element.Style.Left = x;
        element.Style.Top = y;
        element.Style.Width = width;
        element.Style.Height = height;
        return element;
    }

    /// <summary>Places a document of content/UI/Patterns.</summary>
    protected Element PlacePattern(string name, float x, float y, float? width = null, float? height = null)
    {
        Prepare();
        return Show(Layouts.Get($"UI/Patterns/{name}.uxml").Make(), x, y, width, height);
    }

    /// <summary>Shows some boxes behind the interface.</summary>
    protected static void ShowBoxes()
    {
        ShowGround();
        for (var i = 0; i < 7; i++)
            Show(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F + i * 0x0A2818)), new Vector3(i * 1.3f - 4, 0.5f + i % 3, i % 2 * 3));
    }

    protected static T Find<T>(Element screen, string name) where T : Element =>
        screen.Find<T>(name) ?? throw new InvalidDataException($"{screen} has no {typeof(T).Name} '{name}'.");

    Element Add(Element made, Element parent)
    {
        parent.Add(made);
        if (parent != root)
            return made;
        made.Style.Position = Position.Absolute;
        made.Style.Width = made.Style.Height = Length.Percent(100);
        return made;
    }

    /// <summary>Opens the content. Place and PlacePattern do this themselves.</summary>
    protected void Prepare()
    {
        if (root.Children.Count > 0)
            return;
        AssetStore.Open("content", new ContentFolder(BuildContent()));
        Tags.AddFrom(typeof(MButton).Assembly);
        MLabel.GetStringFunc = MLabelPro.GetStringFunc = FindText();
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        Roots.Show(root);
    }

    /// <summary>Returns a function that gives the English text of a key, and the names on keyboard keys.</summary>
    internal static Func<string, string> FindText()
    {
        var texts = new Dictionary<string, string>();
        var decoder = new Veyra.Config.Decoder { data = AssetStore.Default.Read("Lang/Lan_en-US.bytes") };
        while (decoder.HasMore)
            texts.Add(decoder.ReadString(), decoder.ReadString());
        return text => text.StartsWith('#') ? texts.GetValueOrDefault(text[1..], text) : text.TrimStart('@');
    }
}
