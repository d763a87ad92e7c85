/*
 * Builds a sorted list of dancers and starts a private dance with the selected one. OnOpen creates
 * a widget per dancer, whose Init also returns the mood used for sorting, for the reason text and
 * for the check in Invite. A click runs Select, which updates the labels and loads the model
 * asynchronously. Invite checks mood and money before it hands over to
 * BallroomManager.EnterVipRoom.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Activities;

/// <summary>Lists the dancers of the day, with the price of a private dance and the favour that it requires.</summary>
public sealed class ClubChooseDancerPanel : UIPanel<ClubChooseDancerView>
{
    readonly List<(Dancer Dancer, ClubChooseDancerWidget Widget, DancerMood State)> dancers = [];
    BallroomVipTrigger? room;
    ModelPart? picture;
    /// <summary>
    /// No dancer is selected at -1, so the first call of Select isn't taken for a repeated click.
    /// </summary>
    int selected = -1;

    public static async Task Open(BallroomVipTrigger room)
    {
        // The room is set only after the panel has opened. Until then, Invite finds no room and
        // does nothing.
        if (await UIManager.Open<ClubChooseDancerPanel>() is { } panel)
            panel.room = room;
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        ListenInput(InputEventId.CommonUIOnEsc, () => GoBack());
        View.closeButton.onClick = () => GoBack();
        View.confirmButton.onClick = Invite;
        await UIManager.PreloadWidget<ClubChooseDancerWidget>();
        // The panel may have been closed while the widget was loading.
        if (!HasView)
            return;
        foreach (var dancer in ConfigLoader.DancerMap.Values)
            if (UIManager.CreateWidgetSync<ClubChooseDancerWidget>() is { } widget)
                dancers.Add((dancer, widget, widget.Init(dancer, Select)));
        // Dancers who are available come first.
        dancers.Sort(static (one, other) => (one.State, one.Dancer.id).CompareTo((other.State, other.Dancer.id)));
        // The elements are added only after sorting, because their order in the view is the order
        // of this loop.
        foreach (var (_, widget, _) in dancers)
            View.dancerScrollView.AddElement(widget.RootElement!);
        if (dancers.Count > 0)
            Select(dancers[0].Dancer.id);
    }

    protected override void OnClear()
    {
        HideLooks();
        foreach (var (_, widget, _) in dancers)
            widget.Clear();
        dancers.Clear();
    }

    void Select(int id)
    {
        // A second click on the same dancer would only load her model again.
        if (selected == id)
            return;
        selected = id;
        foreach (var (dancer, widget, _) in dancers)
            widget.SetSelected(dancer.id == id);
        var (chosen, _, state) = dancers.Find(one => one.Dancer.id == id);
        View.characterNameLabel.text = chosen.name;
        View.priceLabelPro.value = MuiUtil.GetMoneyIntString(Prices.GetCostByCostId(chosen.vipPrice));
        // This only changes the look. The button still reacts, and Invite then tells the player
        // the reason.
        View.confirmButton.SetClass("disable", state != DancerMood.Ready);
        View.reasonLabel.text = FindReason(chosen, state);
        ShowLooks(chosen).Forget();
    }

    /// <summary>Shows the dancer in her stage costume.</summary>
    async Task ShowLooks(Dancer dancer)
    {
        // Parts of the suit that are missing from AvatarPartMap are left out, since the lookup by
        // key would throw for them.
        if (!ConfigLoader.NpcMap.TryGetValue(dancer.npcId, out var row) || await MuiModelTool.ShowModel(ConfigEnum.Gender.Female,
            row.suitList.Where(ConfigLoader.AvatarPartMap.ContainsKey).Select(static part => new Protocol.AvatarPart
                { PartId = (int)ConfigLoader.AvatarPartMap[part].partType, ItemId = part }), 1020, 840) is not { } shown)
            return;
        // Another dancer may have been selected in the meantime.
        if (!HasView || selected != dancer.id)
        {
            // This model was never stored in picture, so HideLooks wouldn't release it.
            MuiModelTool.ClearModel(shown.index);
            return;
        }
        // The previous model stays visible until the new one has loaded, and must be released
        // before picture is overwritten.
        HideLooks();
        (picture = shown).ShowIn(View.dancerImage);
    }

    void HideLooks()
    {
        if (picture is { } shown)
            MuiModelTool.ClearModel(shown.index);
        picture = null;
    }

    /// <summary>Returns why a dancer can't be invited, or an empty text if she is available.</summary>
    static string FindReason(Dancer dancer, DancerMood state) => state switch
    {
        DancerMood.OffToday => Phrase.Of("{0}（今天休息）", dancer.name),
        DancerMood.LikesHimTooLittle => Phrase.Of("打赏{0}，她就愿意为你单独跳舞", dancer.name),
        _ => "",
    };

    void Invite()
    {
        // If nothing matches, Find returns a default tuple whose Dancer is null, so the pattern
        // also covers an empty list.
        if (dancers.Find(one => one.Dancer.id == selected) is not { Dancer: { } dancer } chosen || room.Alive() is not { } here)
            return;
        if (FindReason(dancer, chosen.State) is { Length: > 0 } reason)
            MuiUtil.Refuse(reason);
        else if (MoneyManager.GetMoneyInt() < Prices.GetCostByCostId(dancer.vipPrice))
            MuiUtil.Refuse("#现金不足，无法邀请");
        else
            BallroomManager.EnterVipRoom(here, dancer).Forget();
    }
}
