/*
 * Runs the interface in an offscreen window, with a drawer that draws nothing and a clock that
 * moves only in Step. The constructor connects window, devices and interface roots to the loop,
 * then starts the interface. Press, Release, Wheel and the like build SDL events and hand them to
 * Push, which also runs one frame, so the event has been read when the call returns. Tests let
 * further time pass with Step, Wait or WaitFor.
 */
using System.Runtime.InteropServices;
using Engine.Input;
using Engine.Interface;
using Engine.Platform;
using SDL;
using static SDL.SDL3;

namespace PicturesTests;

/// <summary>Base of tests that use the game's interface as a player does: every movement of the hand is an event of the window.</summary>
public abstract class ByHand : IDisposable
{
    readonly ManualClock clock = new();
    readonly Window window;
    readonly GameLoop loop;

    protected ByHand()
    {
        // SDL picks its driver when video starts, so the hint has to come before the window.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        window = new Window("Hands", 1280, 720);
        Graphics.DrawWith(new NullDrawer());
        loop = new GameLoop(clock);
        Workers.KeepPaceWith(loop);
        // Handlers run in the order they are added: the window's events come in first, and the
        // interface reads its input last.
        loop.ReadInput += window.ReadEvents;
        loop.ReadInput += Devices.BeginFrame;
        loop.ReadInput += Roots.ReadInput;
        loop.Render += Roots.Update;
        // Comes last because WaitFor steps the loop, which needs its handlers by then.
        WaitFor(GameInterface.Start(PictureTest.BuildContent()));
    }

    public void Dispose() => window.Dispose();

    protected static Vector2 Center(Element element) => element.WorldBox.Center * element.Root!.PixelsPerUnit;

    /// <summary>
    /// Takes four frames, or 0.08 s: one movement and one button event for each half. The centre is
    /// computed again for the release, in case the press moved the element.
    /// </summary>
    protected void Click(Element element)
    {
        Press(Center(element));
        Release(Center(element));
    }

    protected void Press(Vector2 at) => Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, at, true);

    protected void Release(Vector2 at) => Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, at, false);

    /// <summary>
    /// The pointer moves there first, in a frame of its own, so the button event finds it in place.
    /// </summary>
    void Button(SDL_EventType type, Vector2 at, bool isDown)
    {
        Move(at);
        Push(new SDL_Event { button = { type = type, button = 1, down = isDown, x = at.X, y = at.Y } });
    }

    protected void Move(Vector2 at) => Push(new SDL_Event { motion = { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = at.X, y = at.Y } });

    protected void Wheel(Vector2 at, float turns)
    {
        Move(at);
        Push(new SDL_Event { wheel = { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = turns, mouse_x = at.X, mouse_y = at.Y } });
    }

    /// <summary>
    /// The event holds only a pointer to the text. The memory may be freed after Push because the
    /// frame in it has read the event. A type other than TEXT_INPUT is sent as an edit event.
    /// </summary>
    protected unsafe void Type(SDL_EventType type, string text)
    {
        var bytes = Marshal.StringToCoTaskMemUTF8(text);
        var pushed = type == SDL_EventType.SDL_EVENT_TEXT_INPUT
            ? new SDL_Event { text = { type = type, text = (byte*)bytes } }
            : new SDL_Event { edit = { type = type, text = (byte*)bytes } };
        Push(pushed);
        Marshal.FreeCoTaskMem(bytes);
    }

    unsafe void Push(SDL_Event pushed)
    {
        SDL_PushEvent(&pushed);
        Step();
    }

    /// <summary>
    /// Each frame lasts 0.02 s of game time, however long it really takes, so 50 frames are one
    /// second.
    /// </summary>
    protected void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            clock.Advance(0.02);
            loop.Step();
        }
    }

    /// <summary>
    /// Asks before it steps, so something already there costs no frame. The limit is in real time,
    /// not in that of the clock.
    /// </summary>
    protected T Wait<T>(Func<T?> find) where T : class
    {
        T? found = null;
        // The limit is generous: on a busy machine, too, only a fault takes this long.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            found = find();
            if (found == null)
                Step();
            return found != null;
        }, TimeSpan.FromSeconds(90)), "It never came.");
        return found!;
    }

    protected void WaitFor(Task task)
    {
        while (!task.IsCompleted)
            Step();
        // Throws the exception of a failed task itself, not wrapped in an AggregateException.
        task.GetAwaiter().GetResult();
    }
}
