using System.Runtime.InteropServices;
using Engine.Input;
using Engine.Interface;
using Engine.Platform;
using SDL;
using Veyra.Framework.UI;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.UI;
using Veyra.Localization;
using Xunit;
using static SDL.SDL3;

namespace PicturesTests;

/// The settings as a player uses them: each movement of his hand is an event of the window.
public sealed class SettingsByHand : IDisposable
{
    readonly ManualClock clock = new();
    readonly Window window;
    readonly GameLoop loop;

    public SettingsByHand()
    {
        Environment.SetEnvironmentVariable("SDL_VIDEO_DRIVER", "offscreen");
        window = new Window("Hands", 1280, 720);
        Graphics.DrawWith(new NullDrawer());
        loop = new GameLoop(clock);
        loop.ReadInput += window.ReadEvents;
        loop.ReadInput += Devices.BeginFrame;
        loop.ReadInput += Roots.ReadInput;
        loop.Render += Roots.Update;
    }

    public void Dispose() => window.Dispose();

    [Fact]
    public void Each_change_takes_effect_and_is_kept()
    {
        WaitFor(GameInterface.Start(PictureTest.BuildContent()));
        WaitFor(UIManager.Open<SettingsPanel>());

        Click(Tab("音效"));
        var slider = Wait(() => Page.Find<MSlider>());
        var handle = Center(slider.Find("handle")!);
        Press(handle);
        Move(handle with { X = handle.X - 60 });
        var heard = AudioManager.GetVolume(VolumeType.Global);
        Assert.InRange(heard, 50, 79);
        Assert.Contains("\"masterVolume\":80", Preferences.GetString("UserSetting"));
        Release(handle with { X = handle.X - 60 });
        Assert.Contains($"\"masterVolume\":{heard:0}", Preferences.GetString("UserSetting"));

        Click(Tab("控制"));
        Wait(() => Page.Find("btn-keySwitch"));
        Step(10);
        Wheel(Center(Page), -3);
        Assert.True(((ScrollView)Page).Offset.Y > 100);

        Click(Tab("界面"));
        var languages = Wait(() => Page.Find<MDropdown>());
        Step(2);
        Click(languages);
        Step(2);
        Click(languages.Menu.ContentContainer.Children[(int)EGameLanguage.English]);
        Wait(() => LocalizationManager.CurLanguage == EGameLanguage.English && Tab("Sound") != null ? this : null);
        Assert.Equal("English", languages.Find<MLabelPro>()!.value);

        var field = new MTextField();
        Page.Find(ScrollView.ContentName)!.Add(field);
        Step(2);
        Click(field);
        Type(SDL_EventType.SDL_EVENT_TEXT_EDITING, "ni hao");
        Assert.Equal("", field.Value);
        Type(SDL_EventType.SDL_EVENT_TEXT_EDITING, "");
        Type(SDL_EventType.SDL_EVENT_TEXT_INPUT, "你好，");
        Type(SDL_EventType.SDL_EVENT_TEXT_INPUT, "城市");
        Assert.Equal("你好，城市", field.Value);

        Click(UIManager.RootView.Find("btn-back")!);
        Wait(() => UIManager.TryGetPanel<SettingsPanel>(PanelEnum.Settings, out _) ? null : this);
        Assert.Null(UIManager.RootView.Find("canvas-settings"));
    }

    static Element Page => UIManager.RootView.Find("list-setting")!;

    static Element Tab(string word) => UIManager.RootView.Find("gp-nav")!.Walk().OfType<MLabel>().FirstOrDefault(label => label.Text.Contains(word))!;

    static Vector2 Center(Element element) => element.WorldBox.Center * element.Root!.PixelsPerUnit;

    void Click(Element element)
    {
        Press(Center(element));
        Release(Center(element));
    }

    void Press(Vector2 at) => Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, at, true);

    void Release(Vector2 at) => Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, at, false);

    void Button(SDL_EventType type, Vector2 at, bool isDown)
    {
        Move(at);
        Push(new SDL_Event { button = { type = type, button = 1, down = isDown, x = at.X, y = at.Y } });
    }

    void Move(Vector2 at) => Push(new SDL_Event { motion = { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = at.X, y = at.Y } });

    void Wheel(Vector2 at, float turns)
    {
        Move(at);
        Push(new SDL_Event { wheel = { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = turns, mouse_x = at.X, mouse_y = at.Y } });
    }

    unsafe void Type(SDL_EventType type, string text)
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

    void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            clock.Advance(0.02);
            loop.Step();
        }
    }

    T Wait<T>(Func<T?> find) where T : class
    {
        for (var frame = 0; frame < 1000; frame++)
        {
            if (find() is { } found)
                return found;
            Step();
        }
        throw new TimeoutException("A thousand frames passed.");
    }

    void WaitFor(Task task)
    {
        while (!task.IsCompleted)
            Step();
        task.GetAwaiter().GetResult();
    }
}
