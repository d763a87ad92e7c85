/*
 * Keeps an on/off state and shows it through the visibility of a check mark. Clicks and layout
 * attributes both go through Set, which ignores a state that is already there and raises
 * onValueChanged only if asked.
 */
using Engine.Interface;

namespace Veyra.Framework.UI;

/// A switch that is on or off.
public class MToggle : Element
{
    readonly Element _checkMark = new() { Name = "check-mark" };

    public Action? onClick;

    public MToggle()
    {
        IsStop = true;
        AddClass("m-toggle");
        _checkMark.AddClass("m-toggle__check-mark");
        Add(_checkMark);
        On<ClickEvent>(OnClicked);
    }

    public event Action<bool>? onValueChanged;

    /// <summary>
    /// Starts true to match the check mark, which is visible when made; otherwise Set would skip
    /// the first change that has to hide it.
    /// </summary>
    public bool IsOn { get; private set; } = true;

    public void Set(bool isOn, bool sendEvent)
    {
        if (isOn == IsOn)
            return;
        IsOn = isOn;
        _checkMark.Style.Visibility = isOn ? Visibility.Visible : Visibility.Hidden;
        if (sendEvent)
            onValueChanged?.Invoke(isOn);
    }

    public void SetWithoutNotify(bool isOn) => Set(isOn, false);

    public void Dispose() => (onValueChanged, onClick) = (null, null);

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        Set(from.Flag("value"), true);
    }

    void OnClicked(ClickEvent e)
    {
        // The state has flipped and onValueChanged has run before onClick is called.
        Set(!IsOn, true);
        if (e.Phase == EventPhase.AtTarget)
            onClick?.Invoke();
    }
}
