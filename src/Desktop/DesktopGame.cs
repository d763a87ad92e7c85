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

/// The running program: player folder, window, loop, content, and the scene that is shown.
sealed class DesktopGame : IDisposable
{
    static readonly TimeSpan longestFarewell = TimeSpan.FromSeconds(1);

    readonly PlayerFolder folder;
    readonly Window window;
    readonly GameLoop loop;
    readonly ContentWatch? watch;
    readonly bool drawsOnProcessor;
    bool hasPicture;
    double lastSave;

    public DesktopGame(Options options)
    {
        // Takes as long as opening the window.
        Task.Run(static () =>
        {
            // What isn't loaded has no classes.
            _ = GameProgram.Parts;
            DataAsset.FindTypes();
        }).Forget();
        folder = PlayerFolder.Take("veyra", options.Player)
            ?? throw new PlatformException($"Player '{options.Player}' is playing already.");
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

        // Templates name its classes, which are only found in what is loaded.
        AssemblyPool.Instance.ExecutingAssemblies = GameProgram.Parts;
        var content = options.Assets == null && ContentFolder.Exists ? new ContentFolder(ContentFolder.Built) : null;
        watch = content == null ? null : ContentWatch.Start(content);
        ServerList.Offer(options.Servers);
        Begin(options, content).Forget();
    }

    public void Run()
    {
        // The first picture comes before the sound: some systems take long to open a device.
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
        // Nobody sees any more that the last reports take a moment.
        Task.Run(LogUploader.Flush).Wait(longestFarewell);
        folder.Dispose();
        MLog.Destroy();
    }

    /// The game, or one scene to look at.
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

    /// One of the texts that are built into the program; "texts" are those of all features.
    static string ReadText(string name)
    {
        var program = typeof(DesktopGame).Assembly;
        if (name == "texts")
            return string.Concat(program.GetManifestResourceNames().Where(static file => file.EndsWith(".texts")).Select(ReadText));
        using var stream = program.GetManifestResourceStream(name)
            ?? throw new FileNotFoundException($"The program lacks its text '{name}'.");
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
        // A processor goes on drawing while the next frame is thought out, and shows the picture after that.
        Graphics.DrawFrame(drawsOnProcessor ? Show : null);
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
