using Veyra.ClientDataModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the server and the others hear of him besides his moves: where he wants to go, what he plays and shows.
public sealed partial class PlayerController
{
    readonly CustomActionClient _customActionForUpload = CustomActionClient.Create();
    byte[] customAction = [];

    /// The last upload, until the next one is collected.
    public ActionReqClient DataForUpload { get; } = ActionReqClient.Create();

    /// Gives null when nothing has changed that the server should know. Send it at once: the next one uses it again.
    public NetModule.ActionReq? CollectAndUploadData()
    {
        FsmComp.PrepareDataForUpload(DataForUpload.Action, _customActionForUpload);
        TransformComp.PrepareDataForUpload(DataForUpload, _customActionForUpload);
        InputComp.PrepareDataForUpload(DataForUpload.Action, _customActionForUpload);
        if (!DataForUpload.Position.IsDirty && !DataForUpload.Rotate.IsDirty && !_customActionForUpload.IsDirty)
            return null;
        var message = _customActionForUpload.ConvertToNetData(true)!;
        Array.Resize(ref customAction, message.Size());
        message.MarshalTo(customAction, 0);
        DataForUpload.Action.SetCustomAction(customAction);
        return DataForUpload.ConvertToNetData(true);
    }
}
