using System.Reflection;
using Engine.Animation;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Physics;
using Engine.Platform;
using Engine.Sound;
using Veyra.Play.Start.Update;
using Veyra.Protocol;

namespace Veyra.Desktop;

/// <summary>The running program: it owns the player's folder, the window and the game loop, and loads the content.</summary>
sealed class DesktopGame : IDisposable
{
    static readonly TimeSpan longestFarewell = TimeSpan.FromSeconds(1);

    readonly PlayerFolder folder;
    readonly Window window;
    readonly GameLoop loop;
    readonly ContentWatch? watch;
    readonly bool drawsOnProcessor;
    readonly Action show;
    bool hasPicture;
    double lastSave;

    public DesktopGame(Options options)
    {
        // Listing classes takes as long as opening the window, so both happen at the same time.
        Task.Run(static () =>
        {
            // Loads the game's assemblies: only classes of loaded assemblies are found.
            _ = GameProgram.Parts;
            DataAsset.FindTypes();
        }).Forget();
        folder = PlayerFolder.Take("veyra", options.Player)
            ?? throw new PlatformException($"Player '{options.Player}' is already playing in another window.");
        DataFolder.Path = folder.Path;
        MLog.Init(true, Core.Logging.LogLevel.Info);
        CrashReport.Watch();
        Preferences.Open(Path.Combine(folder.Path, "preferences.json"));
        Define.platformType = PlayerPrefsUtil.GetBoolValue(PlayerPrefsUtil.TouchControls, false) ? EPlatformType.Mobile
            : EPlatformType.Standalone;

        window = new Window("Veyra", 1280, 720) { WaitsForScreen = true };
        DisplaySettings.Restore();
        var drawer = new OpenGlDrawer(window.Gl, window.Size);
        Graphics.DrawWith(drawer);
        drawsOnProcessor = drawer.IsSoftware;
        show = Show;
        Graphics.Quality = drawsOnProcessor ? Quality.Low : Quality.Medium;
        window.Resized += size => drawer.ScreenSize = size;

        Focus.TextWanted += (wanted, place) => window.WantText(wanted, place.Position, place.Size);

        loop = new GameLoop(new SystemClock());
        loop.ReadInput += ReadInput;
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        loop.Render += Draw;
        window.Closing += EscapeKey.Close;
        window.FocusChanged += focus => ManagerCenter.CreateInstance().ApplicationFocus(focus);
        window.MinimizedChanged += pause => ManagerCenter.CreateInstance().ApplicationPause(pause);

        // Templates refer to classes by name, which are only found in loaded assemblies.
        AssemblyPool.Instance.ExecutingAssemblies = GameProgram.Parts;
        var content = options.Assets == null && ContentFolder.Exists ? new ContentFolder(ContentFolder.Built) : null;
        watch = content == null ? null : ContentWatch.Start(content);
        ServerList.Offer(options.Servers);
        Begin(options, content).Forget();
    }

    public void Run()
    {
        // The first frame is shown before the sound starts, because opening an audio device can take long.
        loop.Step();
        Sounds.Open();
        loop.Run();
    }

    public void Dispose()
    {
        Preferences.Save();
        watch?.Dispose();
        Sounds.Close();
        window.Dispose();
        // The window is closed, so the player doesn't notice that sending the last reports takes a moment.
        Task.Run(LogUploader.Flush).Wait(longestFarewell);
        folder.Dispose();
        MLog.Destroy();
    }

    /// <summary>Starts the game, or shows a single scene if the command line asks for one.</summary>
    static async Task Begin(Options options, ContentFolder? content)
    {
        if (options.Scene == null)
        {
            await GameStart.Run(ReadText, content, options.Assets, options.Servers.Count > 0 ? PlatformService.Address : null);
            return;
        }
        AssetStore.Open("Content", content ?? new ContentFolder(ContentFolder.Built));
        AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()?.Define();
        await LiveScene.Show(options.Scene);
    }

    /// <summary>Returns a text that is built into the program. The name "texts" stands for the texts of all features.</summary>
    static string ReadText(string name)
    {
        var program = typeof(DesktopGame).Assembly;
        if (name == "texts")
            return string.Concat(program.GetManifestResourceNames().Where(static file => file.EndsWith(".texts")).Select(ReadText));
        using var stream = program.GetManifestResourceStream(name)
            ?? throw new FileNotFoundException($"The built-in text '{name}' is missing.");
        return new StreamReader(stream).ReadToEnd();
    }

    void ReadInput()
    {
        window.ReadEvents();
        Devices.BeginFrame();
        Roots.ReadInput();
        EscapeKey.Read();
    }

    void Draw()
    {
        var ear = Camera.Main?.Transform;
        Sounds.Update(ear?.Position ?? default, ear?.Rotation ?? System.Numerics.Quaternion.Identity);
        Roots.Update();
        // A software renderer draws in the background while the next frame is calculated. Its picture is shown afterwards.
        Graphics.DrawFrame(drawsOnProcessor ? show : null);
        hasPicture = Graphics.Interface.Count > 0 || Camera.Main != null;
        if (!drawsOnProcessor)
            Show();
        if (Time.UnscaledNow - lastSave < 1)
            return;
        lastSave = Time.UnscaledNow;
        Preferences.Save();
    }

    void Show()
    {
        if (hasPicture)
            window.Present();
    }
}
