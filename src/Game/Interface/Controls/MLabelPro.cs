/*
 * Shows the same text in two labels, one behind the other, which sheets can style apart. Text,
 * font, size and rich text go to both layers so that their letters match, while SetTextColor
 * touches just the front one. The value setter keeps the raw text as a key, looks it up and hands
 * the result to Show. The lookup functions are static and belong to this class, so setting those
 * of MLabel doesn't reach it.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Lib;

namespace Veyra.Framework.UI;

/// One text in two layers, so that sheets can give it an edge or a shadow of its own look.
public class MLabelPro : Element
{
    public const string ussClassName = "m-label-pro", ussBackgroundClassName = "m-label-pro__background";

    BindField<string>? _bindField;
    /// <summary>
    /// _value is the text on show, _key the last one given that wasn't empty.
    /// </summary>
    string _value = "", _key = "";
    int _fontSetId;
    bool _richText;

    public MLabelPro()
    {
        label = MakeLayer("label");
        background = MakeLayer("background");
        // Takes the background out of the layout, so that it needs no room and label alone gives
        // the element its size.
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
        get => _value;
        set
        {
            if (!string.IsNullOrEmpty(value))
                _key = value;
            Show(LookUp(value));
        }
    }

    public int fontSetId { get => _fontSetId; set => SetValueAsync(value).Forget(); }

    public bool RichText
    {
        get => _richText;
        set
        {
            _richText = value;
            ToggleRichText(value);
        }
    }

    /// Takes the font of a font set.
    public async Task SetValueAsync(int value)
    {
        // Stored before the wait, so a read of fontSetId gives the new id while the font is still
        // loading.
        _fontSetId = value;
        if (value != 0 && GetFontAssetFunc != null)
            SetFont(await GetFontAssetFunc(value));
    }

    /// Looks the last text and the font up again, in another language.
    public void RefreshText() => Refresh().Forget();

    public void ToggleRichText(bool enable) => (label.IsRich, background.IsRich) = (enable, enable);

    /// <summary>
    /// The background keeps its own colour, or the edge or shadow would melt into the text.
    /// </summary>
    public void SetTextColor(Color color) => label.Style.Color = color;

    public void SetFontSize(int fontSize) => label.Style.FontSize = background.Style.FontSize = fontSize;

    /// As large as the sheets want it here.
    public void ResetFontSize()
    {
        // SetFontSize changes only the layers, so this element's own size still is the one from
        // the sheets.
        if (Resolved.FontSize != label.Resolved.FontSize)
            label.Style.FontSize = background.Style.FontSize = Resolved.FontSize;
    }

    public void Bind(BindField<string> textField)
    {
        _bindField = textField;
        textField.BindListener(ShowValue);
    }

    /// <summary>
    /// Does nothing when no box was bound, and can be repeated, as taking off an absent listener
    /// has no effect.
    /// </summary>
    public void Unbind() => _bindField?.UnbindListener(ShowValue);

    public void Unbind(BindField<string> textField) => textField.UnbindListener(ShowValue);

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

    /// <summary>
    /// Falls back to the given text when there is no function or it finds nothing.
    /// </summary>
    static string LookUp(string? value) =>
        !string.IsNullOrEmpty(value) && GetStringFunc?.Invoke(value) is { Length: > 0 } found ? found : value ?? "";

    async Task Refresh()
    {
        // An emptied text isn't brought back by a change of language.
        if (_key.Length == 0 || _value.Length == 0)
            return;
        Show(LookUp(_key));
        if (GetFontAssetFunc != null)
            SetFont(await GetFontAssetFunc(_fontSetId));
    }

    void Show(string text)
    {
        _value = text;
        label.Text = text;
        background.Text = text;
    }

    void SetFont(Font? font) => label.Style.Font = background.Style.Font = font;

    /// <summary>
    /// Goes through the setter, so that a bound text is looked up and becomes the key for the next
    /// refresh.
    /// </summary>
    void ShowValue(string text) => value = text;
}
