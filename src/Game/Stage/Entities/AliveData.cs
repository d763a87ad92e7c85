/*
 * Keeps an entity's action and equipment records, which Keep creates on the first non-null message
 * and updates in place afterwards.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The server's data about a living entity.</summary>
public abstract class AliveData : BaseData
{
    public ActionData? Action { get; private set; }

    public EquipmentCompData? EquipProto { get; private set; }

    public void TryUpdateActionData(Protocol.Action? message) => Action = Keep(Action, message);

    public void TryUpdateEquipmentData(EquipmentCompProto? message) => EquipProto = Keep(EquipProto, message);

    protected override void OnDispose()
    {
        EquipProto?.Dispose();
        Action?.Dispose();
        // Once null, a later message creates a new record instead of updating a disposed one.
        EquipProto = null;
        Action = null;
        base.OnDispose();
    }
}
