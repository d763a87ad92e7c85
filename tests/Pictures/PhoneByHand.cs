/*
 * Drives the phone with presses and key events and checks the state that it leaves behind. xUnit
 * builds a new object for each case, so the constructor creates the managers anew every time, and
 * each test then opens the phone through TryOpenPhone. A phone that is away must leave no panel
 * under the Phone root and no PhoneMode among the input modes.
 */
using Engine.Input;
using Engine.Interface;
using Xunit;

namespace PicturesTests;

public sealed class PhoneByHand : ByHand
{
    public PhoneByHand()
    {
        WaitFor(DayTimeManager.CreateInstance());
        WaitFor(MuiPhoneTool.CreateInstance());
        Step(2);
    }

    [Fact]
    public void An_app_opens_after_the_phone_has_been_put_away()
    {
        WaitFor(MuiPhoneTool.TryOpenPhone());
        Assert.True(CursorManager.CursorVisible);
        Step(3);
        Press(App("Setting"));
        Release(App("Setting"));
        // Null means not yet: the panel must be both registered and shown.
        Wait(() => UIManager.TryGetPanel<SettingsPopUpPanel>(PanelEnum.SettingsPopUp, out var panel) && panel!.isShow ? panel : null);
        Assert.True(MuiPhoneTool.IsAway);
        Assert.DoesNotContain(nameof(PhoneMode), InputManager.CurrentModeNames);
        Assert.All(UIManager.CurPanelDict[UIEnum.UIRoot.Phone], Assert.Empty);
    }

    /// <summary>The selection starts at the letters, three rows above the menu.</summary>
    [Fact]
    public void Arrows_lead_to_the_menu_and_Enter_opens_it()
    {
        WaitFor(MuiPhoneTool.TryOpenPhone());
        Step(3);
        // Each key goes down and up with two steps after either event, 16 steps in all.
        foreach (var key in new[] { Key.Down, Key.Down, Key.Down, Key.Enter })
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                Devices.Feed(new InputEvent(kind, (int)key));
                Step(2);
            }
        Wait(() => UIManager.TryGetPanel<SettingsPopUpPanel>(PanelEnum.SettingsPopUp, out var panel) && panel!.isShow ? panel : null);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(40)]
    public void A_phone_that_is_taken_away_closes_at_once(int frames)
    {
        var opening = MuiPhoneTool.TryOpenPhone();
        Step(frames);
        MuiPhoneTool.TakeAway();
        Assert.True(MuiPhoneTool.IsAway);
        // The opening may still be running when the phone is taken away. It is awaited and 30 more
        // steps follow, so that a late end of it can't bring back panels or modes unnoticed.
        WaitFor(opening);
        Step(30);
        Assert.DoesNotContain(InputManager.CurrentModeNames, static mode => mode is nameof(PhoneMode) or nameof(DisableAllMode));
        Assert.All(UIManager.CurPanelDict[UIEnum.UIRoot.Phone], Assert.Empty);
        WaitFor(MuiPhoneTool.TryOpenPhone());
        Assert.True(MuiPhoneTool.IsOpen);
    }

    /// <summary>Returns the middle of the app's icon on the screen.</summary>
    static Vector2 App(string name)
    {
        var phone = UIManager.RootViewDict[UIEnum.UIRoot.Phone];
        return phone.ToScreen!(phone.Find<Element>(className: name)!.Find("btn-appIcon")!.WorldBox.Center);
    }
}
