using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A label that translates texts and can be bound to a value.</summary>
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

    /// <summary>Sets a text written by a player, such as a name. It is never translated, even if it looks like a key.</summary>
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

    /// <summary>Sets the font set and loads its font.</summary>
    public async Task SetValueAsync(int value)
    {
        fontSet = value;
        if (value != 0 && GetFontAssetFunc != null)
            Style.Font = await GetFontAssetFunc(value);
    }

    /// <summary>Updates the text and the font after a change of language.</summary>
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
