/*
 * Polls the menu each frame and raises an event only when its visibility has changed since the
 * last update.
 */
using Engine.Interface;

namespace RUI;

/// <summary>A dropdown list that also reports when it opens and closes.</summary>
public sealed class RTmpDropDown : RDropDown
{
    public readonly ControlEvent<bool> OnDropdownShow = new(), OnDropdownCancel = new();

    bool isOpen;

    public void AddListener_DropShow(Action callback) => OnDropdownShow.AddListener(_ => callback());

    public void AddListener_DropCancel(Action callback) => OnDropdownCancel.AddListener(_ => callback());

    protected override void Update()
    {
        // Open means that the menu has a parent which is attached to a root and shown.
        var isShown = Element is MDropdown { Menu.Parent: { Root: not null, IsShown: true } };
        if (isShown == isOpen)
            return;
        isOpen = isShown;
        (isOpen ? OnDropdownShow : OnDropdownCancel).Invoke(isOpen);
    }
}
