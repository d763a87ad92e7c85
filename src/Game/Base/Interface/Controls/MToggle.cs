/*
 * Keeps an on/off state and shows it through the visibility of a check mark. Clicks, attributes
 * and code all go through Set, which ignores an unchanged state and raises onValueChanged only on
 * request.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A switch that is on or off.</summary>
public class MToggle : Element
{
    readonly Element checkMark = new() { Name = "check-mark" };

    public Action? onClick;

    public MToggle()
    {
        IsStop = true;
        AddClass("m-toggle");
        checkMark.AddClass("m-toggle__check-mark");
        Add(checkMark);
        On<ClickEvent>(OnClicked);
    }

    public event Action<bool>? onValueChanged;

    /// <summary>Plays the sound for being switched on (true) or off.</summary>
    public static Action<bool>? PlaySound { get; set; }

    /// <summary>
    /// Starts as true, matching the visible check mark. A first Set(true, true) therefore raises no
    /// event.
    /// </summary>
    public bool IsOn { get; private set; } = true;

    public void Set(bool isOn, bool sendEvent)
    {
        if (isOn == IsOn)
            return;
        IsOn = isOn;
        checkMark.Style.Visibility = isOn ? Visibility.Visible : Visibility.Hidden;
        if (sendEvent)
            onValueChanged?.Invoke(isOn);
    }

    public void SetWithoutNotify(bool isOn) => Set(isOn, false);

    public void Dispose()
    {
        onValueChanged = null;
        onClick = null;
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        Set(from.Flag("value"), true);
    }

    void OnClicked(ClickEvent e)
    {
        // The state changes first, so the sound and onClick already see the new one. onClick also
        // needs the toggle itself to be the target of the click.
        Set(!IsOn, true);
        PlaySound?.Invoke(IsOn);
        if (e.Phase == EventPhase.AtTarget)
            onClick?.Invoke();
    }
}
