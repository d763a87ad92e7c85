using Engine.Input;
using Engine.Interface;

namespace FlowTests;

/// <summary>Presses the buttons of a gamepad.</summary>
sealed class Gamepad(PlayedGame game)
{
    const int Id = 3;

    internal void Connect() => Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = Id });

    internal void Disconnect() => Devices.Feed(new InputEvent(InputKind.PadRemoved) { Device = Id });

    internal static Element? Seen(string name) => Roots.Shown.SelectMany(static root => root.Walk())
        .FirstOrDefault(element => element.Name == name && PlayedGame.IsSeen(element));

    /// <summary>Moves the focus to an element and presses it.</summary>
    internal void Press(string name, int atMost = 30)
    {
        Reach(() => Seen(name), atMost);
        Click(PadButton.South);
        game.Run(seconds: 0.5);
    }

    /// <summary>Moves the focus to an element with the directional pad.</summary>
    internal void Reach(Func<Element?> find, int atMost = 30)
    {
        for (var i = 0; i < atMost && Focus.Current != find(); i++)
        {
            var way = find()!.WorldBox.Center - (Focus.Current?.WorldBox.Center ?? default);
            // Change the direction sometimes: where two buttons are side by side, the focus would move between them for ever.
            var isAcross = Math.Abs(way.X) > Math.Abs(way.Y) == (i < 10 || i % 2 == 0);
            Click(isAcross ? way.X > 0 ? PadButton.DpadRight : PadButton.DpadLeft : way.Y > 0
                ? PadButton.DpadDown : PadButton.DpadUp);
        }
        Assert.Equal(find(), Focus.Current);
    }

    internal void Click(PadButton button)
    {
        Feed(InputKind.PadButtonDown, button);
        Feed(InputKind.PadButtonUp, button);
    }

    internal void Feed(InputKind kind, PadButton button)
    {
        Devices.Feed(new InputEvent(kind, (int)button) { Device = Id });
        game.Step();
    }

    internal void Push(PadAxis axis, float way) =>
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)axis) { Device = Id, Amount = new Vector2(way, 0) });
}
