using Engine.Assets;
using Veyra.Config;

namespace Veyra.World.Animation;

public sealed class TimelineEventParam : DataAsset
{
    public ETimeLineEvent eventType;
    public ConfigEnum.InteractType interactType;
    public float setTime;
    public bool setLayerPlayerEnable;

    /// <summary>Returns true if the event opens, closes or runs something on the screen.</summary>
    public bool IsShowInteractType() => eventType is ETimeLineEvent.OpenInteractUI or ETimeLineEvent.CloseInteractUI
        or ETimeLineEvent.InteractQte;
}
