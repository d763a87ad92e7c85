using Veyra.Mirrors;

namespace Veyra.World.Player;

/// <summary>
/// Collects what the server and other clients need to know about the player: state, input, animations and records of fights.
/// </summary>
public sealed partial class PlayerController
{
    readonly CustomActionClient customActionForUpload = CustomActionClient.Create();
    byte[] customAction = [];
    int toldItem;

    /// <summary>The data of the last upload, until the next one is collected.</summary>
    public ActionReqClient DataForUpload { get; } = ActionReqClient.Create();

    /// <summary>
    /// Collects the changes since the last upload. Returns null if there are none. Send the result before the next call, which reuses it.
    /// </summary>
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
