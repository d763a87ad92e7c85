namespace Veyra.Play.Hud;

/// <summary>
/// Base class for gauges that show one of the player's attributes as a fraction of its maximum. <paramref name="current"/> and <paramref
/// name="most"/> are the IDs of the attributes with the value and its maximum.
/// </summary>
public abstract class GaugeWidget<TView>(int current, int most) : UIWidget<TView> where TView : UIView, new()
{
    GASData? body;

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        if ((body = DataManager.Player?.GASData) == null)
            return Task.CompletedTask;
        body.Listen<int>(DataSignalType.GASAttributeAdd, Follow);
        body.Listen<int>(DataSignalType.GASAttributeUpdate, Follow);
        Follow(current);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        if (body is not { IsDisposed: false })
            return;
        body.UnListen<int>(DataSignalType.GASAttributeAdd, Follow);
        body.UnListen<int>(DataSignalType.GASAttributeUpdate, Follow);
    }

    protected abstract void Show(float share);

    void Follow(int attribute)
    {
        if ((attribute == current || attribute == most) && body!.Attributes.TryGetValue(current, out var now)
            && body.Attributes.TryGetValue(most, out var limit))
            Show(limit.CurrentValue > 0 ? Math.Clamp((float)(now.CurrentValue / limit.CurrentValue), 0, 1) : 0);
    }
}
