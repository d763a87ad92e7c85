using Engine.Animation;
using Veyra.Config;
using Veyra.Protocol;
using AnimLayers = Veyra.Base.Authored.AnimLayers;

namespace Veyra.Play.Activities;

/// Somebody dances for the player alone, in the back room of a club. Whatever ends it, he stands before its curtain again.
public sealed class BallroomManager : ClubVisit
{
    const string Body = "Prefab/Character/Npc/Dancer.prefab", Dance = "Club/Dances.asset", Rest = "Club/Rest.asset",
        Clapping = "Animation/Transitions/Player/Pose/anim_chr_pose_clap.asset";

    /// Seconds in which the picture gets dark, and light again.
    const float Fade = 0.8f;

    /// Milliseconds of a bar of the club's music.
    const double Bar = 4 * 60_000 / 122d;

    readonly BallroomVipTrigger room;
    readonly Vector3 before;
    readonly System.Numerics.Quaternion turnBefore;

    /// Those that were shown in this dance.
    readonly HashSet<int> shown = [];
    DancingGirl? dancer;
    TimelineAsset? dance, rest;
    TimelinePlayer? director;
    int view;

    BallroomManager(PlayerController player, BallroomVipTrigger room, Dancer dancerCfg, Action ended) : base(player, ended)
    {
        (this.room, DancerCfg, before, turnBefore) = (room, dancerCfg, player.Transform.Position, player.Transform.Rotation);
        if (room.Player.Alive() is { } place)
        {
            player.SetPosition(place.Position);
            player.SetRotation(place.Rotation);
            player.FsmComp.ChangeState<HairStoreState>();
        }
        See(room.CameraPos.FirstOrDefault());
    }

    public Dancer DancerCfg { get; }

    protected override bool IsAlone => true;

    /// A prompt is due, and the dance is over.
    public Action<DanceQTE>? QTEShow { get; set; }

    public Action? TimelineDone { get; set; }

    /// The server lets him in, or he reads why not.
    public static async Task EnterVipRoom(BallroomVipTrigger room, Dancer dancer)
    {
        if (!(await NetCmd.HighHeelTipingEnterVipRoom(new HighHeelTipingEnterVipRoomReq { DancerId = (uint)dancer.id })).IsOk())
            return;
        await UIManager.Close(PanelEnum.ClubChooseDancer);
        InputManager.EnterMode<DisableAllMode>();
        MuiUtil.ShowBlackFadeIn(Fade);
        try
        {
            await Frame.Delay(Fade);
            if (room.Alive() == null || PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: MoveState } player
                || await UIManager.Open<ClubSupportPanel>(showPanel: false) is not { } panel)
            {
                Leave(dancer);
                return;
            }
            var show = new BallroomManager(player, room, dancer, panel.Leave);
            panel.Init(show);
            await show.Begin();
            await UIManager.Show(PanelEnum.ClubSupport);
        }
        finally
        {
            InputManager.ExitMode<DisableAllMode>();
            MuiUtil.HideBlackFadeOut(Fade);
        }
    }

    /// In each frame: shows the prompts that are due.
    public void Update()
    {
        if (director.Alive() is not { } playing)
            return;
        if (!playing.IsPlaying)
        {
            director = null;
            if (rest != null)
                dancer.Alive()?.Dance(rest, 0, TimelineEnd.Hold);
            TimelineDone?.Invoke();
            return;
        }
        foreach (var prompt in ConfigLoader.DanceQTEMap.Values)
            if (prompt.qteShowTime <= playing.Time * 1000 && shown.Add(prompt.id))
                QTEShow?.Invoke(prompt);
    }

    /// He claps, and she likes him better.
    public void QTESuccess(DanceQTE prompt)
    {
        if (!shown.Contains(prompt.id))
            return;
        Clap();
        NetCmd.AddContactFavorability(new AddContactFavorabilityReq { ContactId = DancerCfg.id, Favorability = prompt.addFavor }).Forget();
    }

    /// With his upper body alone: he stays where he sits.
    void Clap()
    {
        if (Player.Alive()?.AnimationComp is not { } animation)
            return;
        animation.SetLayerWeight(AnimLayers.UpperBody, 1);
        animation.Play(Clapping, AnimLayers.UpperBody)?.NormalizedTime = 0;
        animation.SetTransitionEndEvent(Clapping, () => animation.SetLayerWeight(AnimLayers.UpperBody, 0));
    }

    public void SwitchCamera()
    {
        if (room.Alive() is { CameraPos: { Length: > 0 } views })
            See(views[view = (view + 1) % views.Length]);
    }

    public void RePlay()
    {
        shown.Clear();
        // On the beat.
        if (dance != null)
            director = dancer.Alive()?.Dance(dance, DayTimeManager.GetServerTimeStamp() % ClubRules.Piece % Bar / 1000, TimelineEnd.None);
    }

    /// Behind a dark picture, as he came.
    public async Task ReSetPlayer()
    {
        MuiUtil.ShowBlackFadeIn(Fade);
        await Frame.Delay(Fade);
        End();
        MuiUtil.HideBlackFadeOut(Fade);
    }

    protected override void OnEnd()
    {
        base.OnEnd();
        dancer.Alive()?.Object.Destroy();
        Leave(DancerCfg);
        if (Player.Alive() is not { } player)
            return;
        if (player.FsmComp.CurrentState is HairStoreState)
            player.FsmComp.ChangeState<MoveState>();
        // Unless something has taken him elsewhere.
        if (room.Alive()?.Player.Alive() is not { } place || Vector3.Distance(place.Position, player.Transform.Position) > 3)
            return;
        player.SetPosition(before);
        player.SetRotation(turnBefore);
        CameraControlBridge.GoBehind(player.Transform);
    }

    static void Leave(Dancer dancer) =>
        NetCmd.HighHeelTipingLeaveVipRoom(new HighHeelTipingLeaveVipRoomReq { DancerId = (uint)dancer.id }).Forget();

    async Task Begin()
    {
        if (room.Dancer.Alive() is not { } podium)
            return;
        (dance, rest) = (await LoaderManager.LoadAssetAsync<TimelineAsset>(Dance), await LoaderManager.LoadAssetAsync<TimelineAsset>(Rest));
        var body = await LoaderManager.InstantiateAsync(Body, podium.Position, podium.Rotation, Vector3.One, null);
        dancer = body?.Get<DancingGirl>();
        // He may be gone already.
        if (!IsOn)
            body?.Destroy();
        else if (dancer != null)
        {
            await dancer.Dress(DancerCfg.id);
            RePlay();
        }
    }
}
