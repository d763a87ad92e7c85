/*
 * Runs the view for both kinds of visit: Watch sets up a ClubVisit at a stage, while Init receives
 * a BallroomManager for a private dance. Both fill in the visit before the panel is shown, because
 * OnShow depends on it. In a private dance, OnUpdate drives the show, which hands due prompts back
 * through QTEShow. Hiding the panel keeps the visit going; closing it ends the visit.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Activities;

/// <summary>
/// Shown while the player watches a dance. At the stage, the player can tip the dancer; in the back room, the player must react to prompts
/// in time.
/// </summary>
public sealed class ClubSupportPanel : UIPanel<ClubSupportView>
{
    public enum SupportType { Normal, Vip }

    /// <summary>Value with which the ring around a prompt is full. It then counts down to 0.</summary>
    const float Full = 0.75f;

    /// <summary>Length in pixels of the bar on which the required favour is marked.</summary>
    const float BarLength = 320;

    readonly List<Prompt> prompts = [];
    ClubVisit? visit;
    /// <summary>
    /// Set only for a private dance, where visit refers to the same object. Null means that the
    /// player is at a stage, and the whole panel distinguishes its two modes by this.
    /// </summary>
    BallroomManager? show;
    HudCurrencyWidget? money;

    public SupportType CurrentSupportType => show == null ? SupportType.Normal : SupportType.Vip;

    /// <summary>ID of the dancer in the table Dancer.</summary>
    public int DancerId { get; set; }

    Dancer? Dancer => ConfigLoader.DancerMap.GetValueOrDefault(DancerId);

    public static async Task Watch(DancingFloorTriggerArea floor)
    {
        // The panel is opened last, so it doesn't open without a player or a dancing girl. It
        // stays hidden at first, because the dancer and the visit must be known before OnShow.
        if (PlayerManager.Controller.Alive() is not { } player
            || NetObjectManager.Query(player.GlobalDataComp.DancingGirlNetId) is not { Data.DancingGirlData: { } dance } stage
            || await UIManager.Open<ClubSupportPanel>(showPanel: false) is not { } panel)
            return;
        panel.DancerId = dance.DancerId;
        panel.visit = new ClubVisit(player, panel.Leave);
        panel.visit.See(floor.CameraTarget);
        var way = stage.Transform.Position - player.Transform.Position;
        // Without the difference in height, the player turns towards the stage but stays upright.
        player.SetRotation(Angles.Looking(way with { Y = 0 }, Vector3.UnitY));
        await UIManager.Show(PanelEnum.ClubSupport);
    }

    /// <summary>Prepares the panel for a private dance.</summary>
    public void Init(BallroomManager show)
    {
        (this.show, visit, DancerId) = (show, show, show.DancerCfg.id);
        // qtePos counts from 1 and the list from 0, so position 2 is prompts[1]. A position
        // without an entry shows nothing.
        show.QTEShow = prompt => prompts.ElementAtOrDefault(prompt.qtePos - 1)?.Show(prompt);
        show.TimelineDone = () => ClubSupport2Panel.Open(show).Forget();
    }

    protected override Task OnOpen()
    {
        prompts.Add(new Prompt(this, 1, View.action1Group, View.action1Button, View.glow1ArcProgress, View.inner1Image));
        prompts.Add(new Prompt(this, 2, View.action2Group, View.action2Button, View.glow2ArcProgress, View.inner2Image));
        prompts.Add(new Prompt(this, 3, View.action3Group, View.action3Button, View.glow3ArcProgress, View.inner3Image));
        // The indices rely on the order in which the prompts were added above: left, up and right
        // belong to 1, 2 and 3.
        ListenInput(InputEventId.CommonUIOnLeftArrow, () => prompts[0].Answer());
        ListenInput(InputEventId.CommonUIOnUpArrow, () => prompts[1].Answer());
        ListenInput(InputEventId.CommonUIOnRightArrow, () => prompts[2].Answer());
        View.tipSmallButton.onClick = () => Tip(0);
        View.tipBigButton.onClick = () => Tip(1);
        View.switchViewButton.onClick = () => show?.SwitchCamera();
        // Send leaves the buttons hidden while the gesture plays, and this event brings them back.
        Listen(PlayerEvents.HighHeelTipPoseEnd, ShowTips);
        Listen(EntityEvents.DancingGirlStateChanged, () =>
        {
            // At the stage, the visit is over when the dance stops or the player is gone. A
            // private dance isn't affected by the stage.
            if (show == null && PlayerManager.Controller.Alive()?.GlobalDataComp.IsDancingGirlDancing != true)
                Leave();
        });
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        View.notificationGroup.IsShown = false;
        // The arrows answer the prompts, which exist only during a private dance.
        Engine.Interface.Focus.LeavesArrows = show != null;
        MuiUtil.ShowBackButton(show == null ? "#观赏舞蹈" : "#私人舞蹈", () => GoBack());
        // Each showing adds this listener, so OnHide has to remove it. The panel can be hidden and
        // shown again between two private dances.
        StoreManager.Contact.Data.Listen(DataSignalType.ContactDataChanged, UpdateFavorability);
        View.switchViewButton.IsShown = show != null;
        View.favorabilityTitleLabelPro.value = Phrase.Of("{0}的好感度", Dancer?.name ?? "");
        foreach (var prompt in prompts)
            prompt.Hide();
        ShowTips();
        UpdateFavorability();
        // The money widget is created once and kept when the panel is hidden, so later showings
        // stop here.
        if (money != null || await UIManager.CreateWidget<HudCurrencyWidget>() is not { } widget)
            return;
        // If the panel was closed while the widget was loading, OnClear has already run, and the
        // widget must be cleared here.
        if (HasView)
            View.currencyGroup.Add((money = widget).RootElement!);
        else
            widget.Clear();
    }

    protected override Task OnHide()
    {
        Engine.Interface.Focus.LeavesArrows = false;
        StoreManager.Contact.Data.UnListen(DataSignalType.ContactDataChanged, UpdateFavorability);
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        MuiUtil.HideBackButton();
        // The visit ends here and not in OnHide, because the panel is also hidden while
        // ClubSupport2Panel asks for another dance.
        visit?.End();
        UIManager.Close(PanelEnum.ClubSupport2).Forget();
    }

    protected override void OnClear() => money?.Clear();

    protected override void OnUpdate(float deltaTime)
    {
        // The show comes first, so a prompt that becomes due starts its countdown in the same
        // frame.
        show?.Update();
        foreach (var prompt in prompts)
            prompt.Update(deltaTime);
        money?.Update(deltaTime);
    }

    public override bool GoBack()
    {
        // A private dance ends only after the screen has turned dark, while at the stage the panel
        // closes at once and OnClose ends the visit.
        if (show != null)
            show.ReSetPlayer().Forget();
        else
            Leave();
        return true;
    }

    internal void Leave()
    {
        // The visit holds this method as a callback and may call it when the panel is already
        // closed.
        if (isOpen)
            UIManager.Close(this).Forget();
    }

    /// <summary>Shows the buttons for tips with their amounts. Some dancers only accept small tips.</summary>
    void ShowTips()
    {
        // In a private dance the list of costs is empty, which hides both buttons. A dancer with a
        // single cost gets only the small one.
        var costs = show == null ? Dancer?.tippingCost ?? [] : [];
        var tips = new[] { (View.tipSmallButton, View.tipSmallValueLabelPro, 0), (View.tipBigButton, View.tipBigValueLabelPro, 1) };
        foreach (var (button, label, i) in tips)
        {
            button.IsShown = i < costs.Count;
            if (i < costs.Count)
                label.value = $"{Prices.GetCostByCostId(costs[i])}";
        }
    }

    void UpdateFavorability()
    {
        if (!HasView || Dancer is not { } dancer)
            return;
        var favor = StoreManager.Contact.Op.GetFavorability(dancer.id);
        View.favorabilityProgressBar.SetValue(dancer.favorMax > 0 ? (float)favor / dancer.favorMax : 0);
        // The mark is placed in proportion to the threshold: with a threshold of 50 and a maximum
        // of 200, it is at 320 * 50 / 200 = 80 pixels.
        if (dancer.favorMax > 0 && View.favorabilityGroup.Find("mark") is { } mark)
            mark.Style.Left = BarLength * dancer.favorThreshold / dancer.favorMax;
        View.notificationGroup.IsShown = show == null;
        View.notificationLabelPro.RichText = true;
        View.notificationLabelPro.value = Phrase.Of(favor >= dancer.favorThreshold ? "{0}愿意在<color=#FFB224>VIP包间</color>为你单独跳舞"
            : "打赏{0}，她就愿意为你单独跳舞", dancer.name);
    }

    void Tip(int index)
    {
        // The index must be checked before the cost is read, since a dancer may have fewer than
        // two costs.
        if (Dancer is not { } dancer || index >= dancer.tippingCost.Count)
            MuiUtil.Refuse("#打赏失败");
        else if (MoneyManager.GetMoneyInt() < Prices.GetCostByCostId(dancer.tippingCost[index]))
            MuiUtil.Refuse("#现金不足，无法打赏");
        else
            Send(dancer, index).Forget();
    }

    /// <summary>Sends a tip. The next one is possible when the player's gesture has ended.</summary>
    async Task Send(Dancer dancer, int index)
    {
        // Hiding both buttons before the request prevents a second tip while the first is still on
        // its way.
        View.tipSmallButton.IsShown = View.tipBigButton.IsShown = false;
        var answer = await NetCmd.HighHeelTiping(new HighHeelTipingReq { DancerId = (uint)dancer.id, CostIdx = (uint)index });
        if (!HasView)
            return;
        // If the tip was refused, the player is gone or there is no pose above 0 for this index,
        // no gesture will end later, so the buttons must return now.
        if (!answer.IsOk() || PlayerManager.Controller.Alive() is not { } player
            || dancer.tippingPoseId.ElementAtOrDefault(index) is not (> 0 and var pose))
        {
            ShowTips();
            return;
        }
        // The pose is stored before the state changes or the event is sent.
        player.GlobalDataComp.SetHighHeelTipPoseId(pose);
        // A player who is already in PoseState gets an event instead of a change of state.
        if (player.FsmComp.CurrentState is PoseState)
            EventManager.SendEvent(PlayerEvents.ChangePose);
        else
            player.FsmComp.ChangeState<PoseState>();
    }

    /// <summary>One of three positions for prompts, with a ring that shows the remaining time.</summary>
    sealed class Prompt(ClubSupportPanel panel, int number, Element group, MButton button, MArcProgress ring, Element inner)
    {
        /// <summary>
        /// The prompt that waits for an answer, or null. Update and Answer do nothing while it is
        /// null.
        /// </summary>
        DanceQTE? asked;
        float left;

        /// <summary>
        /// Also replaces a prompt that is still waiting at this position, and restarts the ring.
        /// </summary>
        internal void Show(DanceQTE prompt)
        {
            (asked, left) = (prompt, Full);
            group.IsShown = true;
            inner.Style.Opacity = 0;
            button.Style.Opacity = 1;
            ring.value = Full;
            button.onClick = Answer;
        }

        internal void Hide()
        {
            asked = null;
            group.IsShown = false;
        }

        internal void Update(float deltaTime)
        {
            if (asked == null)
                return;
            // The time in the table is in milliseconds. With 1500 ms, a frame of 0.1 s takes 0.1 /
            // 1.5 * 0.75 = 0.05 off the ring, so it is empty after 1.5 s.
            left = Math.Max(left - deltaTime / (asked.qtePersistentTime / 1000f) * Full, 0);
            ring.value = left;
            // The comparison is exact because Math.Max returns 0 itself once the time has run out.
            if (left == 0)
                End("FailClubQTE").Forget();
        }

        internal void Answer()
        {
            // Key presses without a waiting prompt are ignored, so an answer counts once at most.
            if (asked is not { } prompt)
                return;
            panel.show?.QTESuccess(prompt);
            AudioManager.Play2DAudio("UI_Money");
            End("CompleteClubQTE").Forget();
        }

        /// <summary>Another prompt may appear during the animation.</summary>
        async Task End(string motion)
        {
            // Cleared before the animation is awaited; otherwise Update would end the same prompt
            // again in the next frame.
            asked = null;
            ring.value = 0;
            // The number selects the animation of this position, for example FailClubQTE2.
            await panel.FullPlay(motion + number);
            if (asked == null && panel.HasView)
                group.IsShown = false;
        }
    }
}
