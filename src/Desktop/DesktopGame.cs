using System.Reflection;
using Engine;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Platform;
using Veyra.MLogRuntime;

namespace Veyra.Desktop;

/// The running program: player folder, window, loop, content, and the scene that is shown.
sealed class DesktopGame : IDisposable
{
    const string Street = "Scene/Street/Street.prefab";

    readonly PlayerFolder folder;
    readonly Window window;
    readonly GameLoop loop;
    readonly ContentWatch? watch;
    readonly string scene;
    SceneObject? shown;
    double lastSave;

    public DesktopGame(Options options)
    {
        folder = PlayerFolder.Take("veyra", options.Player) ?? throw new PlatformException($"Player '{options.Player}' is playing already.");
        DataFolder.Path = folder.Path;
        MLog.Init(true, MLogRuntime.LogLevel.Info);
        Preferences.Open(Path.Combine(folder.Path, "preferences.json"));

        window = new Window("Veyra", 1280, 720) { WaitsForScreen = true };
        var drawer = new OpenGlDrawer(window.Gl, window.Size);
        Graphics.DrawWith(drawer);
        window.Resized += size => drawer.ScreenSize = size;

        loop = new GameLoop(new SystemClock());
        loop.ReadInput += ReadInput;
        loop.Render += Draw;
        window.Closing += loop.Quit;

        // Templates name its classes, which are only found in what is loaded.
        Assembly.Load("Game");
        var content = new ContentFolder(ContentFolder.Built);
        AssetStore.Open("Content", content);
        watch = ContentWatch.Start(content);
        scene = options.Scene ?? Street;
        AssetStore.Changed += address => ShowChanged(address).Forget();
        ShowChanged(scene).Forget();
    }

    public void Run() => loop.Run();

    public void Dispose()
    {
        Preferences.Save();
        watch?.Dispose();
        window.Dispose();
        folder.Dispose();
        MLog.Destroy();
    }

    /// A scene whose file was edited is made anew.
    async Task ShowChanged(string address)
    {
        if (address != scene)
            return;
        shown.Alive()?.Destroy();
        shown = await AssetStore.Default.InstantiateAsync(scene);
    }

    void ReadInput()
    {
        window.ReadEvents();
        Devices.BeginFrame();
        if (Devices.IsPressed(Key.Escape))
            loop.Quit();
    }

    void Draw()
    {
        Graphics.DrawFrame();
        window.Present();
        if (Time.UnscaledNow - lastSave < 1)
            return;
        lastSave = Time.UnscaledNow;
        Preferences.Save();
    }
}
