namespace Veyra.Stage.Entities;

public partial class PersonStatusData
{
    /// Where he hides. The server names it once; it stays until he comes out.
    public ulong HideSceneObjectId { get; private set; }

    public void ResetHideSceneObjectId() => HideSceneObjectId = 0;

    void TakeHiding(ulong entity)
    {
        if (entity != 0)
            HideSceneObjectId = entity;
    }

    partial void OnReset() => ResetHideSceneObjectId();
}
