/*
 * Lays a label over the input as a placeholder and shows or hides it by opacity, following focus
 * and content. Choosing a font set passes the id to the label and loads the input's font through
 * GetFontAssetFunc, which must be set from outside.
 */
using Engine;
using Engine.Interface;

namespace Veyra.Framework.UI;

/// A text field that says what belongs into it while it is empty.
public class MTextField : TextField
{
    readonly MLabel _placeHolder = new() { Name = "placeholder", Picking = Picking.Ignore };
    string _pholder = "";
    int _fontSetId;

    public MTextField()
    {
        _placeHolder.AddClass("m-text-field__placeholder");
        _placeHolder.Style.Position = Position.Absolute;
        Insert(0, _placeHolder);
        On<FocusInEvent>(_ => _placeHolder.Style.Opacity = 0);
        On<FocusOutEvent>(_ => _placeHolder.Style.Opacity = Value.Length == 0 ? 1 : _placeHolder.Style.Opacity);
        On<ValueChangedEvent<string>>(e => _placeHolder.Style.Opacity = e.New.Length == 0 ? 1 : 0);
    }

    public static Func<int, Task<Font?>>? GetFontAssetFunc { get; set; }

    public Element textInput => Input;

    public string Pholder
    {
        get => _pholder;
        set
        {
            _pholder = value;
            SetPlaceHolderText(value);
        }
    }

    /// <summary>
    /// Returns before the font has loaded; await SetValueAsync where the font must be there.
    /// </summary>
    public int fontSetId { get => _fontSetId; set => SetValueAsync(value).Forget(); }

    public void SetPlaceHolderText(string txt) => _placeHolder.Text = txt;

    /// Takes the font of a font set.
    public async Task SetValueAsync(int value)
    {
        _fontSetId = value;
        _placeHolder.fontSetId = value;
        // A set of 0, or no loader, leaves the input's font as it was.
        if (value != 0 && GetFontAssetFunc != null)
            Input.Style.Font = await GetFontAssetFunc(value);
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        // A value that came with the layout hides the label here, with no need for a focus or
        // change event.
        if (Value.Length > 0)
            _placeHolder.Style.Opacity = 0;
        Pholder = from.Text("pholder");
        fontSetId = from.Whole("font-set-id", 1);
    }
}
