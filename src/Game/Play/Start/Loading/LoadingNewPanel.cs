using Engine.Interface;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>Loading screen with a picture of the city and the progress.</summary>
public sealed class LoadingNewPanel : LoadingPanelBase<LoadingNewView>
{
    /// <summary>Seconds in which one picture fades into another.</summary>
    const float Fading = 0.6f;

    MProgressBar? bar;
    string view = "", front = "", shown = "";
    float faded;

    public static bool IsThere { get; private set; }

    /// <summary>Kind of the scene that is being loaded. Set it before opening the panel.</summary>
    public static SceneTypeEnumProto TargetSceneType { get; set; }

    /// <summary>Returns when the loading screen has closed; at once if it isn't open.</summary>
    public static async Task Passed()
    {
        while (UIManager.TryGetPanel<LoadingNewPanel>(PanelEnum.LoadingNew, out var loading) && loading!.isOpen)
            await Frame.Next();
    }

    private protected override Element Ring => View.fillArc;

    private protected override MLabelPro Value => View.valueLabelPro;

    protected override async Task OnOpen()
    {
        IsThere = GameLoop.Current.IsHurried = true;
        await base.OnOpen();
        bar = RootElement!.Find<MProgressBar>("prob-loading");
        ShowTip(View.hintLabelPro);
        if (TargetSceneType == SceneTypeEnumProto.Dungeon)
            await ShowGame();
        else if (ConfigLoader.LoadingMap is { Count: > 0 } pictures)
            await RandomSelectIcon(pictures.Values.ElementAt(Rand.EvaluateInt(pictures.Count)));
    }

    protected override void OnClose()
    {
        IsThere = GameLoop.Current.IsHurried = false;
        base.OnClose();
    }

    protected override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        if (View.back2Image.Style.BackgroundImage == null || faded >= 1)
            return;
        faded = Math.Min(faded + Math.Min(deltaTime, 0.05f) / Fading, 1);
        View.back2Image.Style.Opacity = faded;
    }

    private protected override void ShowProgress(float share) => bar?.SetValue(share);

    /// <summary>Shows the title, text and picture of the chosen match.</summary>
    async Task ShowGame()
    {
        if (ChosenDungeon.Row is not { } row)
            return;
        (View.gameTitleLabelPro.value, View.gameLabelPro.value) = (row.maintitle, row.desc);
        var mission = await EditorConfigManager.LoadConfig<MainMission>(ConfigLoader.DungeonMap.GetValueOrDefault(row.id)?.gameCfgId);
        await ShowPicture(View.frontImage, mission?.missionProperties.teamLoadingGraphPath is { Length: > 0 } own ? own : row.icon);
    }

    async Task RandomSelectIcon(Loading row)
    {
        (view, front) = (row.back, row.front);
        Listen(PlaceEvents.EnterScene, _ => FollowHour().Forget());
        // New players always arrive by day.
        if (LaunchManager.GetCurrentState() is CreateRole)
            await ShowView(view);
        else if (DayTimeManager.HasHeardServer)
            await ShowView(InLightOfHour(view));
    }

    async Task ShowView(string picture)
    {
        shown = picture;
        await ShowPicture(View.backImage, shown);
        await ShowPicture(View.frontImage, front);
    }

    /// <summary>Changes the picture to match the time of day in the city, once the server has reported it.</summary>
    async Task FollowHour()
    {
        // Wait a frame: the city's clock is set by the same event, possibly after this method has been called.
        await Frame.Next();
        if (!isOpen || InLightOfHour(view) is var now && now == shown)
            return;
        if (shown.Length == 0)
        {
            await ShowView(now);
            return;
        }
        shown = now;
        faded = 0;
        View.back2Image.Style.Opacity = 0;
        await ShowPicture(View.back2Image, now);
    }

    /// <summary>Returns the variant of a picture for dusk or night, if it exists, otherwise the picture itself.</summary>
    static string InLightOfHour(string picture)
    {
        var light = DayTimeManager.Hour switch { < 5.5f or >= 19.5f => "_Night", < 7.5f or >= 17.5f => "_Dusk", _ => "" };
        var other = Path.ChangeExtension(picture, null) + light + Path.GetExtension(picture);
        return LoaderManager.ContainsKey(other) ? other : picture;
    }
}
