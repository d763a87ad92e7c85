/*
 * Runs the creation of a role as one fixed sequence in Work, which opens a RoleStage and then
 * alternates cut scenes with steps in which the player acts. Choose and ShowPass each open a panel
 * and wait through Until for the event that ends the step. Skipping and changes in the editor
 * reach the stage as events through the shared listener. OnExit clears the stage field, which also
 * ends a wait still running in Until.
 */
using Engine.Cameras;

namespace Veyra.Play.Start;

/// <summary>
/// State in which a new player creates a role. The story: arrival at the airport, face and name for the pass, security check, and clothes.
/// </summary>
public sealed class CreateRole : GameState
{
    readonly EventListener listener = new();
    RoleStage? stage;

    /// <summary>The role that is being created; null before the first time.</summary>
    public static BodyPartsMap? PlayerModel { get; private set; }

    public override void OnExit()
    {
        base.OnExit();
        listener.StopListening();
        InputManager.ExitMode<RoleCreateCutSceneMode>();
        // Matches the subscription in Work; without it, the key would keep sending the skip event
        // after this state has ended.
        InputManager.PlayerControls.Login.SkipCutscene.Performed -= OnSkipKey;
        foreach (var panel in new[] { PanelEnum.Subtitles, PanelEnum.FadeInOut, PanelEnum.Skip, PanelEnum.RoleCreate,
            PanelEnum.RoleInformationConfirm })
            UIManager.Close(panel).Forget();
        // Closing the stage also ends a cut scene that is still being played, because
        // RoleStage.Play checks for it in each frame.
        stage?.Close();
        stage = null;
        LoaderManager.UnloadUnusedAssetsAsync().Forget();
    }

    protected override async Task Work()
    {
        _ = await Here(UIManager.Open<LoadingNewPanel>()) ?? throw Missing(PanelEnum.LoadingNew);
        await Here(UIManager.Close(PanelEnum.SplashScreen));
        InputManager.EnterMode<RoleCreateCutSceneMode>();
        InputManager.PlayerControls.Login.SkipCutscene.Performed += OnSkipKey;
        // The local variable keeps the stage for the rest of the sequence, even after OnExit has
        // set the field to null.
        var stage = this.stage = new RoleStage();
        await Here(stage.Open());
        PlayerModel = stage.Player;
        listener.Listen(WardrobeEvents.SwitchGender, stage.SetGender);
        listener.Listen(WardrobeEvents.RoleCreateSkipCutScene, stage.Skip);
        listener.Listen(WardrobeEvents.RoleCreateSwitchAppearance, (_, part) => stage.Notice(part.partType));
        await Here(UIManager.Open<SubtitlesPanel>());
        await Here(UIManager.Open<FadeInOutPanel>());
        var set = stage.Scheduler;

        // The cut scene is started but not yet awaited, so that it is already under way when the
        // loading panel closes.
        var landing = stage.Play(set.landingTimeline, nameof(set.landingTimeline));
        await Here(UIManager.Close(PanelEnum.LoadingNew));
        await Here(landing);
        await Here(stage.Play(set.arriveAirportTimeline, nameof(set.arriveAirportTimeline)));
        await Here(stage.Play(set.beforeTakePhotoTimeline, nameof(set.beforeTakePhotoTimeline)));
        await Choose(stage, set.faceCreateVirtualCamera, static panel => panel.ShowRandomCreateFaceUI(),
            WardrobeEvents.RoleCreateFaceFinished);

        await Here(stage.Play(set.takePhotoTimeline, nameof(set.takePhotoTimeline)));
        await ShowPass(stage);
        await Here(stage.Play(set.afterTakePhotoTimeline, nameof(set.afterTakePhotoTimeline)));
        await Here(stage.Play(set.securityCheckTimeline, nameof(set.securityCheckTimeline)));
        await Choose(stage, set.clothesCreateVirtualCamera, static panel => panel.ShowRandomDressUpUI(),
            WardrobeEvents.RoleCreateClothesFinished);

        await Here(stage.Play(set.afterSecurityCheckTimeline, nameof(set.afterSecurityCheckTimeline)));
        LaunchManager.Fire("CreateRoleSuccess");
    }

    static FileNotFoundException Missing(PanelEnum panel) => new(Phrase.Of("缺少界面 {0}", panel));

    static void OnSkipKey(Engine.Input.InputAction key) => EventManager.SendEvent(WardrobeEvents.RoleCreateSkipCutScene);

    /// <summary>Places the character before a camera, opens the editor and waits until the player has finished.</summary>
    async Task Choose(RoleStage stage, VirtualCamera? camera, Action<RoleCreatePanel> begin, Event isDone)
    {
        stage.StandBefore(camera);
        var panel = await Here(UIManager.Open<RoleCreatePanel>()) ?? throw Missing(PanelEnum.RoleCreate);
        panel.SetModel(stage.Player);
        // Until registers its listener before its first await, so an event that is sent as early
        // as during begin isn't missed.
        var done = Until(isDone);
        begin(panel);
        await Here(done);
    }

    async Task ShowPass(RoleStage stage)
    {
        var photo = await Here(stage.TakePhoto());
        // Without this panel the pass is skipped and the story goes on, whereas Choose throws
        // because the player couldn't finish the step.
        if (await Here(UIManager.Open<RoleInformationConfirmPanel>()) is not { } card)
            return;
        var done = Until(WardrobeEvents.RoleCreateProfileUiEnd);
        card.SetRoleInfo(stage.Player, photo);
        await Here(done);
    }

    /// <summary>Waits for an event. Throws if the connection is lost; the player then has to start again.</summary>
    async Task Until(Event what)
    {
        var hasHappened = false;
        listener.Listen(what, () => hasHappened = true);
        // The event is tested before the connection, so a step that was finished in the same frame
        // as the loss still counts.
        for (; !hasHappened && stage != null; await Frame.Next())
            if (!NetManager.IsConnected)
                throw new IOException(NetManager.IsLost);
    }
}
