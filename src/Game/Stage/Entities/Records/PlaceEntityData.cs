/*
 * Holds two flags for a placed entity, which last only until the next message or reset.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class PlaceEntityData
{
    public bool IsClearEffect, IsClearCollider;

    partial void OnUpdated(PlaceContainerProto message) => OnReset();

    partial void OnReset() => IsClearEffect = IsClearCollider = false;
}
