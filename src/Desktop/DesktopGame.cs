using System.Reflection;
using Engine;
using Engine.Animation;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Physics;
using Engine.Platform;
using Engine.Sound;
using Veyra.Framework.Core;
using Veyra.Gameplay.Flow;
using Veyra.MLogRuntime;

namespace Veyra.Desktop;

/// The running program: player folder, window, loop, content, and the scene that is shown.
sealed class DesktopGame : IDisposable
{
    readonly PlayerFolder folder;
    readonly Window window;
    readonly GameLoop loop;
    readonly ContentWatch? watch;
    readonly Dictionary<string, SceneObject?> shown = [];
    double lastSave;

    public DesktopGame(Options options)
    {
        folder = PlayerFolder.Take("veyra", options.Player) ?? throw new PlatformException($"Player '{options.Player}' is playing already.");
        DataFolder.Path = folder.Path;
        Define.projectType = EProjectType.Bundle;
        MLog.Init(true, MLogRuntime.LogLevel.Info);
        Preferences.Open(Path.Combine(folder.Path, "preferences.json"));

        window = new Window("Veyra", 1280, 720) { WaitsForScreen = true };
        var drawer = new OpenGlDrawer(window.Gl, window.Size);
        Graphics.DrawWith(drawer);
        Graphics.Quality = drawer.IsSoftware ? Quality.Low : Quality.Medium;
        window.Resized += size => drawer.ScreenSize = size;

        Focus.TextWanted += (wanted, place) => window.WantText(wanted, place.Position, place.Size);

        Sounds.Open();
        loop = new GameLoop(new SystemClock());
        loop.ReadInput += ReadInput;
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        loop.Render += Draw;
        window.Closing += loop.Quit;

        // Templates name its classes, which are only found in what is loaded.
        Assembly.Load("Game");
        var content = new ContentFolder(ContentFolder.Built);
        AssetStore.Open("Content", content).LoadNow("Layers.asset").Get<LayerTable>()?.Define();
        Task.Run(Font.Default.Prepare).Forget();
        watch = ContentWatch.Start(content);
        if (options.Server != null)
            LoginManager.ServiceUrl = options.Server;
        Begin(options.Scene).Forget();
        AssetStore.Changed += address =>
        {
            if (shown.ContainsKey(address))
                Show(address).Forget();
        };
    }

    public void Run() => loop.Run();

    public void Dispose()
    {
        Preferences.Save();
        watch?.Dispose();
        Sounds.Close();
        window.Dispose();
        folder.Dispose();
        MLog.Destroy();
    }

    /// The city to walk in, or one scene to look at.
    async Task Begin(string? scene)
    {
        if (scene == null)
            await LaunchManager.Run();
        else
            await Show(scene);
    }

    /// Anew when its file was edited.
    async Task Show(string scene)
    {
        shown.GetValueOrDefault(scene).Alive()?.Destroy();
        shown[scene] = await AssetStore.Default.InstantiateAsync(scene);
    }

    void ReadInput()
    {
        window.ReadEvents();
        Devices.BeginFrame();
        Roots.ReadInput();
        if (!Devices.IsPressed(Key.Escape))
            return;
        if (LaunchManager.IsPlaying)
            LaunchManager.AskToLeave().Forget();
        else
            loop.Quit();
    }

    void Draw()
    {
        if (Camera.Main is { } ear)
            Sounds.Update(ear.Transform.Position, ear.Transform.Rotation);
        Roots.Update();
        Graphics.DrawFrame();
        window.Present();
        if (Time.UnscaledNow - lastSave < 1)
            return;
        lastSave = Time.UnscaledNow;
        Preferences.Save();
    }
}
