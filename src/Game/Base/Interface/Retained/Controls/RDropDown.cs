using Engine.Interface;

namespace RUI;

/// <summary>Shows one of several options, and tells the number of another one that is chosen.</summary>
public class RDropDown() : RValue<int>(0)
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
