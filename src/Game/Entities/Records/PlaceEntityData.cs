/*
 * Holds two flags that fall back to false on reset and after an update, so neither outlives the
 * next message.
 */
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

public partial class PlaceEntityData
{
    public bool IsClearEffect, IsClearCollider;

    partial void OnUpdated(PlaceContainerProto message) => OnReset();

    partial void OnReset() => IsClearEffect = IsClearCollider = false;
}
