/*
 * Tests a real window and a virtual gamepad through SDL. Each test gets its own window, which has
 * shown a picture before the test starts and is disposed of after it. Changes take effect in the
 * tests only once events are read, so each change is followed by ReadEvents or by Read, which also
 * begins a new frame for the devices.
 */
using System.Numerics;
using Engine.Input;
using Engine.Platform;
using SDL;
using static SDL.SDL3;

namespace EngineTests;

public sealed unsafe class WindowTests : IDisposable
{
    readonly Window window = new("test", 320, 200);

    /// <summary>The window appears with its first picture.</summary>
    public WindowTests() => window.Present();

    public void Dispose() => window.Dispose();

    [Fact]
    public void A_new_window_size_is_reported_in_pixels()
    {
        var told = Vector2.Zero;
        window.Resized += size => told = size;
        Assert.Equal(new Vector2(320, 200), window.Size);
        Assert.NotEmpty(window.Resolutions());
        window.SetResolution(640, 360);
        window.ReadEvents();
        Assert.Equal(new Vector2(640, 360), told);
        window.Mode = ScreenMode.Borderless;
        window.ReadEvents();
        // Without a border the window takes the first resolution of the list.
        Assert.Equal(window.Resolutions()[0], ((int)told.X, (int)told.Y));
        window.Mode = ScreenMode.Window;
        window.ReadEvents();
        // Back in a window, the size is the one last set, not the 320 by 200 of the start.
        Assert.Equal(new Vector2(640, 360), told);
    }

    [Fact]
    public void A_gamepad_can_be_connected_read_and_removed()
    {
        // SDL expects the size of the structure as its version.
        var description = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            naxes = 6,
            nbuttons = 15,
        };
        var id = SDL_AttachVirtualJoystick(&description);
        Read();
        var pad = Assert.Single(Devices.Pads);

        // The test needs a handle of its own to move the virtual controls.
        var hands = SDL_OpenJoystick(id);
        SDL_SetJoystickVirtualButton(hands, (int)PadButton.West, true);
        SDL_SetJoystickVirtualAxis(hands, (int)PadAxis.LeftY, short.MinValue);
        Read();
        Assert.True(pad.IsDown(PadButton.West) && !pad.IsDown(PadButton.South));
        // SDL's Y axis points down, so its least value, -32768, must arrive as 1 upwards.
        Assert.Equal(Vector2.UnitY, pad.LeftStick);

        SDL_CloseJoystick(hands);
        SDL_DetachVirtualJoystick(id);
        Read();
        Assert.Empty(Devices.Pads);
    }

    /// <summary>Reads twice: a change of a gamepad is noticed at one reading and reported at the next.</summary>
    void Read()
    {
        window.ReadEvents();
        window.ReadEvents();
        Devices.BeginFrame();
    }
}
