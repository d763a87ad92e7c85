using Engine.Interface;

namespace RUI;

/// <summary>A dropdown list. Its value is the index of the selected option.</summary>
public class RDropDown : RValue<int>
{
    public string[] Options { get; set; } = [];

    protected override Element Make()
    {
        var menu = new MDropdown();
        menu.SetOptionList(Options, 0);
        menu.onChange += onValueChanged.Invoke;
        return menu;
    }
}
