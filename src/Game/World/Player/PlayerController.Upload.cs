using Veyra.Mirrors;

namespace Veyra.World.Player;

/// What the server and the others hear of him besides his moves: where he wants to go, what he plays and shows, what he hits
/// and what hits him.
public sealed partial class PlayerController
{
    readonly CustomActionClient customActionForUpload = CustomActionClient.Create();
    byte[] customAction = [];
    int toldItem;

    /// The last upload, until the next one is collected.
    public ActionReqClient DataForUpload { get; } = ActionReqClient.Create();

    /// Gives null when nothing has changed that the server should know. Send it at once: the next one uses it again.
    public Protocol.ActionReq? CollectAndUploadData()
    {
        FsmComp.PrepareDataForUpload(DataForUpload.Action, customActionForUpload);
        TransformComp.PrepareDataForUpload(DataForUpload, customActionForUpload);
        GunFightComp.PrepareDataForUpload(customActionForUpload);
        TimelineComp.PrepareDataForUpload(customActionForUpload);
        MeleeComp.PrepareDataForUpload(customActionForUpload);
        InputComp.PrepareDataForUpload(DataForUpload.Action, customActionForUpload);
        if (!DataForUpload.Position.IsDirty && !DataForUpload.Rotate.IsDirty && !customActionForUpload.IsDirty && RecordCount == 0
            && DataForUpload.Action.ShowItemStateId == toldItem)
            return null;
        toldItem = DataForUpload.Action.ShowItemStateId;
        var message = customActionForUpload.ConvertToNetData(true)!;
        Array.Resize(ref customAction, message.Size());
        message.MarshalTo(customAction, 0);
        DataForUpload.Action.SetCustomAction(customAction);
        var upload = DataForUpload.ConvertToNetData(true);
        ForgetRecords();
        return upload;
    }
}
