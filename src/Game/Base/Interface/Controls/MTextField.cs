/*
 * Puts a label over the engine's text field and hides it through its opacity, depending on focus
 * and on the text. The label's text comes from Pholder or SetPlaceHolderText. Setting a font set
 * passes its number to the label, and loads the font for the input through GetFontAssetFunc.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A text field that shows a placeholder while it is empty.</summary>
public class MTextField : TextField
{
    readonly MLabel placeHolder = new() { Name = "placeholder", Picking = Picking.Ignore };
    string pholder = "";
    int fontSet;

    public MTextField()
    {
        placeHolder.AddClass("m-text-field__placeholder");
        placeHolder.Style.Position = Position.Absolute;
        Insert(0, placeHolder);
        On<FocusInEvent>(_ => placeHolder.Style.Opacity = 0);
        // A field left with text keeps the opacity it had.
        On<FocusOutEvent>(_ => placeHolder.Style.Opacity = Value.Length == 0 ? 1 : placeHolder.Style.Opacity);
        // Plays the same sound as a button.
        Submitted += static () => MButton.PlaySoundAction?.Invoke("");
        On<ValueChangedEvent<string>>(e => placeHolder.Style.Opacity = e.New.Length == 0 ? 1 : 0);
    }

    public static Func<int, Task<Font?>>? GetFontAssetFunc { get; set; }

    public Element textInput => Input;

    public string Pholder
    {
        get => pholder;
        set
        {
            pholder = value;
            SetPlaceHolderText(value);
        }
    }

    public int fontSetId { get => fontSet; set => SetValueAsync(value).Forget(); }

    /// <summary>
    /// Changes only the label, so Pholder still returns the text that was last set through it.
    /// </summary>
    public void SetPlaceHolderText(string txt) => placeHolder.Text = txt;

    /// <summary>Sets the font set and loads its font.</summary>
    public async Task SetValueAsync(int value)
    {
        // Stored before the font is awaited, so fontSetId returns the new number at once. With 0,
        // the input keeps its font.
        fontSet = value;
        placeHolder.fontSetId = value;
        if (value != 0 && GetFontAssetFunc != null)
            Input.Style.Font = await GetFontAssetFunc(value);
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        if (Value.Length > 0)
            placeHolder.Style.Opacity = 0;
        Pholder = from.Text("pholder");
        fontSetId = from.Whole("font-set-id", 1);
    }
}
