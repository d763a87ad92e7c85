using Engine.Interface;

namespace Veyra.Base.Interface;

/// A text that is looked up when it is a key, and follows a value box.
public class MLabel : Label
{
    string key = "";
    BindField<string>? bindField;
    MInt32? bindInt;
    int fontSet, textsVersion;

    public static Func<int, Task<Font?>>? GetFontAssetFunc { get; set; }

    public static Func<string, string>? GetStringFunc { get; set; }

    public override string Text
    {
        get => base.Text;
        set
        {
            if (!string.IsNullOrEmpty(value))
                key = value;
            ShowText(LookUp(value), notify: true);
        }
    }

    public string text { get => Text; set => Text = value; }

    /// What a person wrote, such as a name: it stays as it is, though it may look like a key.
    public string Written
    {
        set
        {
            key = "";
            IsRich = false;
            ShowText(value, notify: true);
        }
    }

    public int fontSetId { get => fontSet; set => SetValueAsync(value).Forget(); }

    /// Takes the font of a font set.
    public async Task SetValueAsync(int value)
    {
        fontSet = value;
        if (value != 0 && GetFontAssetFunc != null)
            Style.Font = await GetFontAssetFunc(value);
    }

    /// Looks the last text and the font up again, in another language.
    public void RefreshText() => Refresh().Forget();

    public void Bind(BindField<string> textField)
    {
        bindField = textField;
        textField.BindListener(ShowValue);
    }

    public void Bind(MInt32 intField)
    {
        bindInt = intField;
        intField.BindListener(ShowNumber);
    }

    public void Unbind(BindField<string> textField)
    {
        bindField = null;
        textField.UnbindListener(ShowValue);
    }

    public void Unbind(MInt32 intField)
    {
        bindInt = null;
        intField.UnbindListener(ShowNumber);
    }

    public void UnbindAll()
    {
        bindField?.UnbindListener(ShowValue);
        bindInt?.UnbindListener(ShowNumber);
    }

    public void ToggleRichText(bool enable) => IsRich = enable;

    /// Texts may have changed while it was in no tree.
    protected override void OnAttached()
    {
        base.OnAttached();
        if (textsVersion != LocalizationManager.TextsVersion)
            RefreshText();
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        fontSetId = from.Whole("font-set-id", 1);
    }

    string LookUp(string? value)
    {
        textsVersion = LocalizationManager.TextsVersion;
        return !string.IsNullOrEmpty(value) && GetStringFunc?.Invoke(value) is { Length: > 0 } found ? found : value ?? "";
    }

    async Task Refresh()
    {
        if (key.Length == 0 || base.Text.Length == 0)
            return;
        ShowText(LookUp(key), notify: true);
        if (GetFontAssetFunc != null)
            Style.Font = await GetFontAssetFunc(fontSet);
    }

    void ShowValue(string value) => Text = value;

    void ShowNumber(int value) => Text = value.ToString(System.Globalization.CultureInfo.InvariantCulture);
}
