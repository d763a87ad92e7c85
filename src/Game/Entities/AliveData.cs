/*
 * Keeps the action and equipment data of a living entity; each update passes the present value and
 * the message to Keep and stores the result.
 */
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the server says about somebody alive.
public abstract class AliveData : BaseData
{
    public ActionData? Action { get; private set; }

    public EquipmentCompData? EquipProto { get; private set; }

    public void TryUpdateActionData(NetModule.Action? message) => Action = Keep(Action, message);

    public void TryUpdateEquipmentData(EquipmentCompProto? message) => EquipProto = Keep(EquipProto, message);

    protected override void OnDispose()
    {
        // Both are null afterwards, so a second call disposes neither again.
        EquipProto?.Dispose();
        Action?.Dispose();
        (EquipProto, Action) = (null, null);
        base.OnDispose();
    }
}
