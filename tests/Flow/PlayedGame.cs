using System.Diagnostics;
using System.Text.RegularExpressions;
using Engine.Animation;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Physics;
using Veyra.Play.Start.Update;
using Veyra.Protocol;

namespace FlowTests;

/// <summary>The whole game without a window, and a player who presses its buttons. There can be only one in a process.</summary>
sealed partial class PlayedGame
{
    const double Frame = 0.02;

    /// <summary>
    /// Shortest real time of a frame. Game time runs at most five times as fast as the server's, so that a slow answer on a busy machine
    /// doesn't time out.
    /// </summary>
    static readonly TimeSpan shortestFrame = TimeSpan.FromSeconds(Frame / 5);

    /// <summary>Real time after which a wait fails. Long enough for a busy machine.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(90);

    static readonly string[] wayIn = ["btn-agree", "btn-login", "btn-continue"];

    static readonly HashSet<string> unreadable = [];
    static readonly Func<string, string> readText = Read;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    long lastStep;
    Task? becoming;

    /// <summary>Starts the game. Without content it downloads its packages from the host, unless the data folder has them.</summary>
    internal PlayedGame(IAssetSource? content, string? assetHost = null, string? data = null)
    {
        DataFolder.Path = data ?? Directory.CreateTempSubdirectory("flow").FullName;
        Graphics.DrawWith(new NullDrawer());
        loop = new GameLoop(clock);
        loop.ReadInput += Devices.BeginFrame;
        loop.ReadInput += Roots.ReadInput;
        loop.ReadInput += EscapeKey.Read;
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        loop.Render += Roots.Update;
        Define.language = EGameLanguage.English;
        GameStart.Run(ReadText, content, assetHost).Forget();
    }

    /// <summary>Text of the question on the screen; null if there is none.</summary>
    internal string? Message => Seen<MLabel>("txt-message").Where(static label => label.Root!.Find("btn-agree") == null)
        .Select(static label => label.Text).FirstOrDefault();

    /// <summary>Whether any part of the player, or of what he carries, is drawn.</summary>
    internal static bool IsPlayerSeen
    {
        get
        {
            var parts = new List<MeshRenderer>();
            PlayerManager.Controller!.Object.GetAllInChildren(parts);
            return parts.Exists(static part => part.IsEnabled);
        }
    }

    internal static bool IsPlaying => Define.isPlaying;

    /// <summary>True for frames in real time, which tests with several games need.</summary>
    internal bool IsInRealTime { get; init; }

    /// <summary>Frames per second in real time; 0 for frames of a fixed length of game time, however long they take.</summary>
    internal double FrameRate { get; set; }

    /// <summary>Real seconds for one second of the game, if it runs in real time.</summary>
    internal double Slowness { get; init; } = 1;

    /// <summary>A server whose time follows the game's, for tests in which the city's people move.</summary>
    internal NearServer? Beside
    {
        get;
        init
        {
            field = value;
            value?.Clock.Hold();
        }
    }

    internal void Step()
    {
        ReadEverything();
        if (FrameRate > 0)
        {
            Thread.Sleep(Math.Max((int)(1000 / FrameRate - Stopwatch.GetElapsedTime(lastStep).TotalMilliseconds), 0));
            clock.Advance(Stopwatch.GetElapsedTime(lastStep).TotalSeconds);
            lastStep = Stopwatch.GetTimestamp();
            loop.Step();
            return;
        }
        var length = IsInRealTime ? TimeSpan.FromSeconds(Frame * Slowness) : shortestFrame;
        if (length - Stopwatch.GetElapsedTime(lastStep) is var left && left > TimeSpan.Zero)
            Thread.Sleep((int)Math.Ceiling(left.TotalMilliseconds));
        lastStep = Stopwatch.GetTimestamp();
        clock.Advance(Frame);
        loop.Step();
        Beside?.Clock.Turn(TimeSpan.FromSeconds(Frame));
    }

    /// <summary>Fails if a label of the English game has shown a key, an empty placeholder, or Chinese.</summary>
    static void ReadEverything()
    {
        MLabel.GetStringFunc = MLabelPro.GetStringFunc = readText;
        if (unreadable.Count == 0)
            return;
        var texts = string.Join(" | ", unreadable);
        unreadable.Clear();
        Assert.Fail($"Texts that aren't plain English: {texts}");
    }

    static string Read(string text)
    {
        var read = LocalizationManager.GetString(text);
        if (LocalizationManager.CurLanguage == EGameLanguage.English && SignOfNoText().IsMatch(Tag().Replace(read, "")))
            unreadable.Add(read);
        return read;
    }

    [GeneratedRegex("""[#\[\u4e00-\u9fff]|\{\d*\}""")]
    private static partial Regex SignOfNoText();

    [GeneratedRegex("<[^>]*>|简体中文|繁體中文")]
    private static partial Regex Tag();

    internal void Run(double seconds)
    {
        for (var passed = 0.0; passed < seconds; passed += Frame)
            Step();
    }

    /// <summary>Lets time pass at once, as after the machine was asleep.</summary>
    internal void Sleep(double seconds)
    {
        clock.Advance(seconds);
        loop.Step();
    }

    /// <summary>
    /// Steps the game until the condition holds, without pressing anything. If it never does, fails with the message of <paramref
    /// name="instead"/>.
    /// </summary>
    internal void RestUntil(Func<bool> isTrue, Func<string>? instead = null) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Step();
        return isTrue();
    }, patience), instead?.Invoke());

    /// <summary>
    /// Presses the buttons that lead into the city until the condition holds. Leaves out the button <paramref name="upTo"/> and those after
    /// it.
    /// </summary>
    internal void GoOnUntil(Func<bool> isTrue, string? upTo = null)
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Step();
            if (isTrue())
                return true;
            BecomeSomebody();
            foreach (var button in wayIn.TakeWhile(button => button != upTo))
                Press(button);
            return false;
        }, patience), $"The game doesn't get past {LaunchManager.GetCurrentState()?.GetType().Name ?? "the update"}.");
    }

    /// <summary>Creates a role by a request, without the game's introduction.</summary>
    void BecomeSomebody()
    {
        if (becoming is { IsCompleted: false } || LaunchManager.GetCurrentState() is not CreateRole || !NetManager.IsConnected)
            return;
        becoming = Become();

        static async Task Become()
        {
            if (await RoleManager.CreateRole(new Avatar { Name = BodyPartsMap.GetRandomName(), Gender = 1 }) == 0)
                LaunchManager.Fire("CreateRoleSuccess");
        }
    }

    /// <summary>Goes on until the player is in the city, which returns true, or reads a message, which returns false.</summary>
    internal bool GoOnToMessage(out string message)
    {
        GoOnUntil(() => IsPlaying || Message != null);
        message = Message ?? "";
        return message.Length == 0;
    }

    /// <summary>Returns the text of a file that is built into the real program.</summary>
    static string ReadText(string name) => name switch
    {
        "appVersion" => "1.0.0|1",
        "texts" => string.Concat(Directory.GetFiles(Path.Combine(FlowContent.Root, "src/Game"), "*.texts", SearchOption.AllDirectories)
            .Select(File.ReadAllText)),
        _ => """{ "productionConfig": { "assetUrl": "" }, "websiteUrl": "" }""",
    };

    internal static bool IsRead(string text) =>
        Roots.Shown.SelectMany(static root => root.Walk()).OfType<MLabelPro>().Any(label => label.value == text && IsSeen(label));

    internal static bool IsSeen(string name) => Seen<Element>(name).Any();

    internal void Click(Key key)
    {
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
        Run(0.1);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
        Run(0.1);
    }

    /// <summary>Clicks a key until the condition holds. The player's keys may be disabled for a moment after a change of scene.</summary>
    internal void ClickUntil(Func<bool> isDone, Key key = Key.F)
    {
        for (var tries = 0; tries < 10 && !isDone(); tries++)
        {
            Click(key);
            for (var waits = 0; waits < 20 && !isDone(); waits++)
                Run(0.1);
        }
        Assert.True(isDone(),
            $"{key} leads to {PlayerManager.Controller?.FsmComp.CurrentState}, {string.Join(" ", InputManager.CurrentModeNames)}.");
    }

    /// <summary>Clicks a button with the mouse, which works only if the cursor is visible and nothing covers the button.</summary>
    internal void ClickOn(string button)
    {
        var seen = Seen<MButton>(button).First();
        var center = seen.WorldBox.Center * seen.Root!.PixelsPerUnit;
        foreach (var kind in new[] { InputKind.PointerMove, InputKind.PointerDown, InputKind.PointerUp })
        {
            Devices.Feed(new InputEvent(kind, (int)MouseButton.Left) { Position = center });
            Run(0.1);
        }
    }

    internal bool Press(string button)
    {
        if (Seen<MButton>(button).FirstOrDefault() is not { IsEnabled: true } seen)
            return false;
        seen.onClick?.Invoke();
        return true;
    }

    /// <summary>Presses the button that has this text.</summary>
    internal static bool Press(string name, string words)
    {
        var button = UIManager.RootView.Walk().OfType<MButton>().FirstOrDefault(button => button.Name == name
            && button.Walk().OfType<MLabelPro>().Any(label => label.value == words));
        button?.onClick?.Invoke();
        return button != null;
    }

    static IEnumerable<T> Seen<T>(string name) where T : Element =>
        Roots.Shown.Reverse().SelectMany(static root => root.Walk()).OfType<T>().Where(element => element.Name == name && IsSeen(element));

    internal static bool IsSeen(Element element)
    {
        for (var above = element; above != null; above = above.Parent)
            if (above.Resolved.Display == Display.None)
                return false;
        return true;
    }
}
