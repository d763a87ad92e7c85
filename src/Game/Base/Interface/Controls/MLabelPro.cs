using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A label that draws its text twice, so that style sheets can add an outline or a shadow.</summary>
public class MLabelPro : Element
{
    public const string ussClassName = "m-label-pro", ussBackgroundClassName = "m-label-pro__background";

    BindField<string>? bindField;
    string written = "", key = "";
    int fontSet, textsVersion;
    bool richText;

    public MLabelPro()
    {
        label = MakeLayer("label");
        background = MakeLayer("background");
        background.Style.Position = Position.Absolute;
        background.AddClass(ussBackgroundClassName);
        Add(background);
        Add(label);
    }

    public static Func<int, Task<Font?>>? GetFontAssetFunc { get; set; }

    public static Func<string, string>? GetStringFunc { get; set; }

    public Label label { get; set; }

    public Label background { get; set; }

    public string value
    {
        get => written;
        set
        {
            if (!string.IsNullOrEmpty(value))
                key = value;
            Show(LookUp(value));
        }
    }

    /// <summary>Sets a text written by a player, such as a name. It is never translated, even if it looks like a key.</summary>
    public string Written
    {
        set
        {
            key = "";
            RichText = false;
            Show(value);
        }
    }

    public int fontSetId { get => fontSet; set => SetValueAsync(value).Forget(); }

    public bool RichText
    {
        get => richText;
        set
        {
            richText = value;
            ToggleRichText(value);
        }
    }

    /// <summary>Sets the font set and loads its font.</summary>
    public async Task SetValueAsync(int value)
    {
        fontSet = value;
        if (value != 0 && GetFontAssetFunc != null)
            SetFont(await GetFontAssetFunc(value));
    }

    /// <summary>Updates the text and the font after a change of language.</summary>
    public void RefreshText() => Refresh().Forget();

    public void ToggleRichText(bool enable)
    {
        label.IsRich = enable;
        background.IsRich = enable;
    }

    public void SetTextColor(Color color) => label.Style.Color = color;

    public void SetFontSize(int fontSize) => label.Style.FontSize = background.Style.FontSize = fontSize;

    /// <summary>Resets the font size to that of the style sheets.</summary>
    public void ResetFontSize()
    {
        if (Resolved.FontSize != label.Resolved.FontSize)
            label.Style.FontSize = background.Style.FontSize = Resolved.FontSize;
    }

    public void Bind(BindField<string> textField)
    {
        bindField = textField;
        textField.BindListener(ShowValue);
    }

    public void Unbind() => bindField?.UnbindListener(ShowValue);

    public void Unbind(BindField<string> textField) => textField.UnbindListener(ShowValue);

    /// <summary>The texts may have changed while the label wasn't part of a tree.</summary>
    protected override void OnAttached()
    {
        base.OnAttached();
        if (textsVersion != LocalizationManager.TextsVersion)
            RefreshText();
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        value = from.Text("value");
        fontSetId = from.Whole("font-set-id", 1);
        RichText = from.Flag("rich-text");
    }

    static Label MakeLayer(string name)
    {
        var layer = new Label { Name = name, Picking = Picking.Ignore };
        layer.AddClass(ussClassName);
        return layer;
    }

    string LookUp(string? value)
    {
        textsVersion = LocalizationManager.TextsVersion;
        return !string.IsNullOrEmpty(value) && GetStringFunc?.Invoke(value) is { Length: > 0 } found ? found : value ?? "";
    }

    async Task Refresh()
    {
        if (key.Length == 0 || written.Length == 0)
            return;
        Show(LookUp(key));
        if (GetFontAssetFunc != null)
            SetFont(await GetFontAssetFunc(fontSet));
    }

    void Show(string text)
    {
        written = text;
        label.Text = text;
        background.Text = text;
    }

    void SetFont(Font? font) => label.Style.Font = background.Style.Font = font;

    void ShowValue(string text) => value = text;
}
