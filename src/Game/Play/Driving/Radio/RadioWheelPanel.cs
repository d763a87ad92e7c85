/*
 * Lets the player pick a station by pointer or gamepad. Radio must be set before the panel opens,
 * because OnOpen reads it to mark the current station; OnClose resets it to null. Moving the
 * pointer only previews a name through Tell, while a release or the gamepad goes to Choose, which
 * sends the station. OnUpdate counts down the remaining time and closes the wheel.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Play.Activities;

namespace Veyra.Play.Driving.Radio;

/// <summary>A wheel with all radio stations. The player can continue driving, and the wheel closes by itself.</summary>
public sealed class RadioWheelPanel : UIPanel<RadioWheelView>
{
    /// <summary>Seconds without input after which the wheel closes.</summary>
    const float Patience = 3;

    /// <summary>Seconds after a selection until the wheel closes.</summary>
    const float Farewell = 0.5f;

    /// <summary>The radio at home that is being set, or null for the radio of the vehicle.</summary>
    public static InteractRadio? Radio { get; set; }

    readonly List<RadioChannelWidget> widgets = [];
    /// <summary>
    /// A station's index here is also its slot number on the ring.
    /// </summary>
    AudioRadio[] stations = [];
    WheelRing ring = null!;
    /// <summary>
    /// Seconds until the wheel closes. Tell sets it back to Patience, and Choose shortens it to
    /// Farewell.
    /// </summary>
    float left = Patience;
    /// <summary>
    /// Once this is true, Tell and Choose return early, so further movement can't prolong the
    /// farewell or send a second station.
    /// </summary>
    bool hasChosen;

    protected override async Task OnOpen()
    {
        TakeInput<RadioWheelMode>();
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        stations = [.. ConfigLoader.AudioRadioMap.Values];
        MButton[] slots = [View.slot1Button, View.slot2Button, View.slot3Button, View.slot4Button, View.slot5Button, View.slot6Button,
            View.slot7Button, View.slot8Button, View.slot9Button, View.slot10Button, View.slot11Button, View.slot12Button];
        Element[] places = [
            View.channel1Group, View.channel2Group, View.channel3Group, View.channel4Group, View.channel5Group, View.channel6Group,
            View.channel7Group, View.channel8Group, View.channel9Group, View.channel10Group, View.channel11Group, View.channel12Group];
        ring = new WheelRing(View.ringElement, View.closeButton, slots);
        View.closeButton.onClick = Leave;
        View.ringElement.On<PointerMoveEvent>(e => Tell(ring.Find(e)));
        View.ringElement.On<PointerUpEvent>(e => Choose(ring.Find(e)));
        // The index is -1 if no station is playing or it isn't found. Tell then leaves the label
        // as it is.
        Tell(ring.Selected = Radio == null ? Array.IndexOf(stations, RadioManager.Station)
            : Array.FindIndex(stations, static station => station.id == Radio.Station));
        // Nine stations fill nine places; stations beyond the twelfth get no widget.
        for (var i = 0; i < Math.Min(stations.Length, places.Length); i++)
        {
            if (await UIManager.CreateWidget<RadioChannelWidget>() is not { RootElement: { } root } widget || !HasView)
                return;
            widgets.Add(widget);
            widget.Show(stations[i]);
            places[i].Add(root);
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The ring is null until OnOpen has created it.
        if (ring?.ReadPad() is >= 0 and var slot)
            Choose(slot);
        if ((left -= deltaTime) <= 0)
            Leave();
    }

    protected override void OnClose() => Radio = null;

    protected override void OnClear() => MuiUtil.ClearWidgets(widgets);

    static void Leave() => UIManager.Close(PanelEnum.RadioWheel).Forget();

    void Tell(int slot)
    {
        if (hasChosen)
            return;
        left = Patience;
        // As an unsigned number, -1 becomes 4294967295, so one comparison rejects negative slots
        // as well as those past the end.
        if ((uint)slot < (uint)stations.Length)
            View.channelLabelPro.value = stations[slot].name;
    }

    void Choose(int slot)
    {
        if (hasChosen || (uint)slot >= (uint)stations.Length)
            return;
        // Tell has to run before the next two lines: it does nothing once hasChosen is set, and it
        // would overwrite Farewell with Patience.
        Tell(ring.Selected = slot);
        hasChosen = true;
        left = Farewell;
        if (Radio.Alive() is { } radio)
            radio.Play(stations[slot].id);
        else
            RadioManager.Choose(stations[slot].id);
    }
}
