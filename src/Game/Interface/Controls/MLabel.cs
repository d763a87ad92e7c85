/*
 * Shows a text after passing it through GetStringFunc, which may turn a key into words, and takes
 * its font from GetFontAssetFunc by font set id. Both functions are static, so they have to be set
 * once for all labels before texts are shown. A bound box feeds its value through the same Text
 * setter, so bound values are looked up as well.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Lib;

namespace Veyra.Framework.UI;

/// A text that is looked up when it is a key, and follows a value box.
public class MLabel : Label
{
    /// <summary>
    /// The last text that wasn't empty, as given and before the lookup, so that Refresh can look it
    /// up anew.
    /// </summary>
    string _key = "";
    BindField<string>? _bindField;
    MInt32? _bindInt;
    int _fontSetId;

    public static Func<int, Task<Font?>>? GetFontAssetFunc { get; set; }

    public static Func<string, string>? GetStringFunc { get; set; }

    public override string Text
    {
        get => base.Text;
        set
        {
            if (!string.IsNullOrEmpty(value))
                _key = value;
            ShowText(LookUp(value), notify: true);
        }
    }

    public string text { get => Text; set => Text = value; }

    public int fontSetId { get => _fontSetId; set => SetValueAsync(value).Forget(); }

    /// Takes the font of a font set.
    public async Task SetValueAsync(int value)
    {
        // Set 0 leaves the font as it is.
        _fontSetId = value;
        if (value != 0 && GetFontAssetFunc != null)
            Style.Font = await GetFontAssetFunc(value);
    }

    /// Looks the last text and the font up again, in another language.
    public void RefreshText() => Refresh().Forget();

    public void Bind(BindField<string> textField)
    {
        // One box of each kind is remembered for UnbindAll. BindListener shows the box's present
        // value at once if it has one.
        _bindField = textField;
        textField.BindListener(ShowValue);
    }

    public void Bind(MInt32 intField)
    {
        _bindInt = intField;
        intField.BindListener(ShowNumber);
    }

    public void Unbind(BindField<string> textField)
    {
        _bindField = null;
        textField.UnbindListener(ShowValue);
    }

    public void Unbind(MInt32 intField)
    {
        _bindInt = null;
        intField.UnbindListener(ShowNumber);
    }

    public void UnbindAll()
    {
        _bindField?.UnbindListener(ShowValue);
        _bindInt?.UnbindListener(ShowNumber);
    }

    public void ToggleRichText(bool enable) => IsRich = enable;

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        fontSetId = from.Whole("font-set-id", 1);
    }

    /// <summary>
    /// A text without a translation is shown as it is, and null becomes an empty text.
    /// </summary>
    internal static string LookUp(string? value) =>
        !string.IsNullOrEmpty(value) && GetStringFunc?.Invoke(value) is { Length: > 0 } found ? found : value ?? "";

    async Task Refresh()
    {
        // A label that was emptied stays empty, even though _key still holds its former text.
        if (_key.Length == 0 || base.Text.Length == 0)
            return;
        ShowText(LookUp(_key), notify: true);
        if (GetFontAssetFunc != null)
            Style.Font = await GetFontAssetFunc(_fontSetId);
    }

    void ShowValue(string value) => Text = value;

    /// <summary>
    /// The invariant culture keeps the digits and sign alike on every machine.
    /// </summary>
    void ShowNumber(int value) => Text = value.ToString(System.Globalization.CultureInfo.InvariantCulture);
}
