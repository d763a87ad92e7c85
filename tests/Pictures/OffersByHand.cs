/*
 * Plays through the hints for what a player can do nearby, with keyboard events, a gamepad and a
 * touch screen, and compares the keys shown and the callbacks that ran. Callbacks write to the
 * shared list done, which Done returns and empties, while Keyed reads the hints back from the
 * interface. The steps build on each other: offers, the item list and its selection last from one
 * check to the next until a call changes or clears them. ChooseByPad runs before the platform
 * becomes Mobile, because it checks key names.
 */
using Engine.Input;
using Engine.Interface;
using Veyra.Base.Authored;
using Veyra.Config;
using Xunit;

namespace PicturesTests;

public sealed class OffersByHand : ByHand
{
    const ulong Lift = 7, Car = 8;

    readonly List<string> done = [];

    [Fact]
    public void The_first_offers_and_the_list_of_items_have_keys_and_the_mouse_wheel_selects_items()
    {
        WaitFor(UIManager.Open<InteractionHintPCPanel>());
        // The hints of the server's commands take their text from this map, so Keyed later finds
        // "command 1" to "command 3".
        for (var command = 1; command <= 3; command++)
            ConfigLoader.CommandDisplayInfoMap[command] = new CommandDisplayInfo { id = command, displayMessage = $"command {command}" };

        Press(InputEventId.Interact_N);
        LyingThings.Offer([101, 102, 103], (entity, _, _) => done.Add($"take {entity}"));
        Step(5);
        Press(InputEventId.InteractPerformed);
        InputManager.InputEvent.SendEvent(InputEventId.Interact_Scroll, -1f);
        Press(InputEventId.InteractPerformed);
        InputManager.InputEvent.SendEvent(InputEventId.Interact_Scroll, -1f);
        // One scroll led from item 1 to item 2, but these two lead only to item 3: the selection
        // stops at the end and doesn't wrap round.
        InputManager.InputEvent.SendEvent(InputEventId.Interact_Scroll, -1f);
        Press(InputEventId.InteractPerformed);
        Assert.Equal(["take 1", "take 2", "take 3"], Done());

        var first = MuiUtil.AddInteractTip("first", "UI/Signs/up.sign", () => done.Add("first"));
        // Commands 1 and 2 belong to Lift, command 3 to Car. The callback records its own
        // arguments and not the loop variable, which would be 4 by the time a key is pressed.
        for (var command = 1; command <= 3; command++)
            MuiUtil.AddInteractTip(command == 3 ? Car : Lift, 5, command, null,
                (entity, ability, told) => done.Add($"{entity} {ability} {told}"));
        Step(5);
        // The server's three offers stay hidden until SetServerInteractTipDisplay shows their
        // entity.
        Assert.Equal("first F", Keyed());
        MuiUtil.SetServerInteractTipDisplay(Lift, true, 0, 0);
        MuiUtil.SetServerInteractTipDisplay(Car, true, 0, 0);
        Assert.Equal("first F, command 1 G, command 2 , command 3 ", Keyed());
        Press(InputEventId.InteractPerformed);
        Press(InputEventId.Interact_G);
        Press(InputEventId.Interact_G);
        Press(InputEventId.Interact_H);
        // Four presses give two results: the second Interact_G doesn't repeat command 1, and
        // Interact_H goes to the list, whose selection is still item 3.
        Assert.Equal([$"{Lift} 5 1", "take 3"], Done());

        // Without the list, the offers soon have its key. The command that is being carried out stays.
        MuiUtil.ClearItemInteractTip();
        Step(60);
        Assert.Equal("first F, command 1 G, command 2 H, command 3 ", Keyed());
        // Hides command 1 but leaves command 2, though both belong to Lift. The offers behind it
        // move up, so command 3 gets a key at last.
        MuiUtil.SetServerInteractTipDisplay(Lift, false, 0, 2);
        Assert.Equal("first F, command 2 G, command 3 H", Keyed());
        MuiUtil.ClearClientInteractTip(first);
        Assert.Equal("command 2 F, command 3 G", Keyed());
        MuiUtil.ClearServerInteractTip();
        Press(InputEventId.Interact_F);
        // Pressing a key whose offer is gone must not run the old callback.
        Assert.Equal(("", 0), (Keyed(), Done().Length));

        FlagData.InteractTransitionDB[2] = new InteractTransitionAssetItem { InteractName = "sit" };
        // Showing the same object three times must give one hint, and one press must add one
        // "sit".
        for (var i = 0; i < 3; i++)
            MuiUtil.ShowBaseInteractTip(DataManager.NetObject[2], transition => done.Add(transition.InteractName));
        Step(2);
        Assert.Equal("sit F", Keyed());
        Press(InputEventId.Interact_F);
        MuiUtil.HideBaseInteractTip();
        Assert.Equal(("", "sit"), (Keyed(), Assert.Single(Done())));

        LyingThings.Offer([101, 102, 103], (entity, _, _) => done.Add($"take {entity}"));
        Step(5);
        MuiUtil.RemoveItemInteractTip(3);
        Step(2);
        Press(InputEventId.InteractPerformed);
        // The new list starts at its first item again, although the selection in the earlier one
        // ended at the third.
        Assert.Equal(["take 1"], Done());
        Press(InputEventId.Interact_N);
        Press(InputEventId.InteractPerformed);
        Assert.Empty(Done());
        MuiUtil.ClearItemInteractTip();
        Step(2);
        Assert.Equal(Display.None, UIManager.RootView.Find("gp-itemtContainer")!.Resolved.Display);

        ChooseByPad();

        // Touch screens need no keys, and show more offers.
        Define.platformType = EPlatformType.Mobile;
        for (var i = 0; i < 7; i++)
            MuiUtil.AddInteractTip($"{i}", "UI/Signs/up.sign", static () => { });
        Step(5);
        Assert.Equal(5, UIManager.RootView.Find("gp-hintContainer")!.Children
            .Count(static hint => hint.Walk().First(static part => part.Name == "widget-interactionHint").IsShown));
    }

    /// <summary>
    /// Of two items beside a car, a gamepad's last key chooses one. Players press it once too often, after the first one is taken.
    /// </summary>
    void ChooseByPad()
    {
        Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = 3 });
        Devices.Feed(new InputEvent(InputKind.PadButtonDown, (int)PadButton.LeftStickPress) { Device = 3 });
        // The loop variable is new in each round, so each callback records its own offer.
        foreach (var offer in new[] { "drive", "ride" })
            MuiUtil.AddInteractTip(offer, "UI/Signs/car.sign", () => done.Add(offer), static () => 0);
        Step(60);
        Assert.Equal("drive X, ride R1", Keyed());
        LyingThings.Offer([101, 102], (entity, _, _) => done.Add($"take {entity}"));
        Step(5);
        Press(InputEventId.Interact_N);
        Step();
        Press(InputEventId.Interact_H);
        Press(InputEventId.Interact_G);
        MuiUtil.RemoveItemInteractTip(2);
        Step(5);
        Press(InputEventId.Interact_H);
        // One entry for all the presses above: the one after item 2 is gone neither takes item 1
        // nor starts "ride".
        Assert.Equal(["take 2"], Done());
        Step(60);
        // By now "ride" has moved from R1 to the key that the list used, and the same Interact_H
        // starts it.
        Assert.Equal("drive X, ride →", Keyed());
        Press(InputEventId.Interact_H);
        Assert.Equal(["ride"], Done());
        MuiUtil.ClearItemInteractTip();
        MuiUtil.ClearClientInteractTip(0);
    }

    void Press(string key)
    {
        InputManager.InputEvent.SendEvent(key);
        Step();
    }

    /// <summary>
    /// Empties the list as well, so a check sees only what ran since the one before. Call it once
    /// per check.
    /// </summary>
    string[] Done()
    {
        var told = done.ToArray();
        done.Clear();
        return told;
    }

    /// <summary>
    /// Joins text and key of the hints in their order. A hidden key leaves the space behind the
    /// text, as in "command 3 ".
    /// </summary>
    static string Keyed() => string.Join(", ", UIManager.RootView.Find("gp-hintContainer")!.Children.Select(static hint =>
        $"{hint.Find<MLabelPro>("txtpro-hintText")!.value} "
        + (hint.Find("gp-key")!.Style.Display == Display.None ? "" : hint.Find<MLabelPro>("txtpro-key")!.value)));
}
