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

/// The whole game without a window, and somebody who presses what there is to press. Once in a process.
sealed partial class PlayedGame
{
    const double Frame = 0.02;

    /// Game time runs at most five times as fast as the network: who answers late on a busy machine isn't given up.
    static readonly TimeSpan shortestFrame = TimeSpan.FromSeconds(Frame / 5);

    /// Only a fault takes so long, also on a busy machine.
    static readonly TimeSpan patience = TimeSpan.FromSeconds(90);

    static readonly string[] wayIn = ["btn-agree", "btn-login", "btn-continue"];

    static readonly HashSet<string> unreadable = [];
    static readonly Func<string, string> readText = Read;

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    long lastStep;
    Task? becoming;

    /// Without content it takes its packages from the host, unless the data folder holds some.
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

    /// What a question on the screen says; null when there is none.
    internal string? Message => Seen<MLabel>("txt-message").Where(static label => label.Root!.Find("btn-agree") == null)
        .Select(static label => label.Text).FirstOrDefault();

    internal static bool IsPlaying => Define.isPlaying;

    /// For whoever plays with games of their own.
    internal bool IsInRealTime { get; init; }

    /// <summary>Frames a second in real time, as a machine makes them; 0 for frames of the same length, however long they take.</summary>
    internal double FrameRate { get; set; }

    /// Real seconds in one of theirs.
    internal double Slowness { get; init; } = 1;

    /// The server whose time goes with the game's, however fast that is: for whoever has to meet its people as they move.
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
        if ((IsInRealTime ? TimeSpan.FromSeconds(Frame * Slowness) : shortestFrame) - Stopwatch.GetElapsedTime(lastStep) is var left && left > TimeSpan.Zero)
            Thread.Sleep((int)Math.Ceiling(left.TotalMilliseconds));
        lastStep = Stopwatch.GetTimestamp();
        clock.Advance(Frame);
        loop.Step();
        Beside?.Clock.Turn(TimeSpan.FromSeconds(Frame));
    }

    /// <summary>Fails when a label of the English game shows a key, a gap without a value, or Chinese.</summary>
    static void ReadEverything()
    {
        MLabel.GetStringFunc = MLabelPro.GetStringFunc = readText;
        if (unreadable.Count == 0)
            return;
        var texts = string.Join(" | ", unreadable);
        unreadable.Clear();
        Assert.Fail($"Nobody can read: {texts}");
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

    /// The machine stands still, and then all that time has passed at once.
    internal void Sleep(double seconds)
    {
        clock.Advance(seconds);
        loop.Step();
    }

    /// Presses nothing until this comes true. Else says what there is instead.
    internal void RestUntil(Func<bool> isTrue, Func<string>? instead = null) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Step();
        return isTrue();
    }, patience), instead?.Invoke());

    /// Goes towards the city until this comes true. The button named last is left alone, and so are those behind it.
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
        }, patience), $"The game stands still in {LaunchManager.GetCurrentState()?.GetType().Name ?? "the update"}.");
    }

    /// Without the story: whoever has no role gets one by a request.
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

    /// False with the message when he reads one on the way, true in the city.
    internal bool GoOnToMessage(out string message)
    {
        GoOnUntil(() => IsPlaying || Message != null);
        message = Message ?? "";
        return message.Length == 0;
    }

    /// What is built into the program.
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

    /// His keys may come back a moment after a scene.
    internal void ClickUntil(Func<bool> isDone, Key key = Key.F)
    {
        for (var tries = 0; tries < 10 && !isDone(); tries++)
        {
            Click(key);
            for (var waits = 0; waits < 20 && !isDone(); waits++)
                Run(0.1);
        }
        Assert.True(isDone(), $"{key} leads to {PlayerManager.Controller?.FsmComp.CurrentState}, {string.Join(" ", InputManager.CurrentModeNames)}.");
    }

    /// <summary>Clicks with the mouse, which works only while the player has a pointer and the button can be reached.</summary>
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

    /// The one on which this stands.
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
