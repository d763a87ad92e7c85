using Engine.Animation;
using Veyra.Config;
using Veyra.Protocol;
using AnimLayers = Veyra.Base.Authored.AnimLayers;

namespace Veyra.Play.Activities;

/// <summary>A private dance in the back room of a club. At its end, the player returns to the curtain in front of the room.</summary>
public sealed class BallroomManager : ClubVisit
{
    const string Body = "Prefab/Character/Npc/Dancer.prefab", Dance = "Club/Dances.asset", Rest = "Club/Rest.asset",
        Clapping = "Animation/Transitions/Player/Pose/anim_chr_pose_clap.asset";

    /// <summary>Seconds in which the screen fades to black, and back again.</summary>
    const float Fade = 0.8f;

    /// <summary>Duration of a bar of the club's music in milliseconds.</summary>
    const double Bar = 4 * 60_000 / 122d;

    readonly BallroomVipTrigger room;
    readonly Vector3 before;
    readonly System.Numerics.Quaternion turnBefore;

    /// <summary>IDs of the prompts that were already shown during this dance.</summary>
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

    /// <summary>Called when a prompt is due.</summary>
    public Action<DanceQTE>? QTEShow { get; set; }

    public Action? TimelineDone { get; set; }

    /// <summary>Enters the room. If the server refuses this, the player sees the reason.</summary>
    public static async Task EnterVipRoom(BallroomVipTrigger room, Dancer dancer)
    {
        if (!(await NetCmd.HighHeelTipingEnterVipRoom(new HighHeelTipingEnterVipRoomReq { DancerId = (uint)dancer.id })).IsOk())
            return;
        await UIManager.Close(PanelEnum.ClubChooseDancer);
        using var hold = InputManager.Hold<DisableAllMode>();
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
            MuiUtil.HideBlackFadeOut(Fade);
        }
    }

    /// <summary>Shows the prompts that are due. Called once per frame.</summary>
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

    /// <summary>Handles a prompt that was answered in time: the player claps, and the dancer's favour increases.</summary>
    public void QTESuccess(DanceQTE prompt)
    {
        if (!shown.Contains(prompt.id))
            return;
        Clap();
        NetCmd.AddContactFavorability(new AddContactFavorabilityReq { ContactId = DancerCfg.id, Favorability = prompt.addFavor }).Forget();
    }

    /// <summary>Plays the clapping animation on the upper body only, so that the player stays seated.</summary>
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
        // The dance starts in time with the music.
        if (dance != null)
            director = dancer.Alive()?.Dance(dance, DayTimeManager.GetServerTimeStamp() % ClubRules.Piece % Bar / 1000, TimelineEnd.None);
    }

    /// <summary>Returns the player to the curtain while the screen is dark.</summary>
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
        // The player isn't moved if something has already taken them elsewhere.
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
        // The player may have left while the dancer was loading.
        if (!IsOn)
            body?.Destroy();
        else if (dancer != null)
        {
            await dancer.Dress(DancerCfg.id);
            RePlay();
        }
    }
}
