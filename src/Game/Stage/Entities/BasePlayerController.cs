using Engine.Animation;
using Veyra.Config;

namespace Veyra.Stage.Entities;

/// The local player or another one.
public abstract class BasePlayerController : Controller
{
    public PlayerData? Data { get; protected set; }

    public BodyPartsMap? BodyPartsMap { get; private set; }

    /// <summary>Puts the body there at once, also in the picture.</summary>
    public virtual void SetPosition(Vector3 position) => Transform.Position = position;

    protected override Task OnInit(BaseData data)
    {
        Object.GetOrAdd<RuntimeEntityAuthoring>().Body = Object.GetInChildren<FullBodyIk>(true)?.Bones;
        return base.OnInit(data);
    }

    /// Clothes come as soon as they are loaded; until then he wears what his template does. From now on he changes them when
    /// the server says so.
    protected void Dress()
    {
        BodyPartsMap = Object.GetInChildren<BodyPartsMap>();
        if (BodyPartsMap == null || Data?.BaseInfo is not { } info)
            return;
        BodyPartsMap.SetGender(Data.Gender == 1 ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
        if (info.PartList.Count > 0)
            OnAvatarPartListUpdate(info.PartList);
        info.Listen<Dictionary<int, AvatarPartData>>(DataSignalType.AvatarPartListUpdate, OnAvatarPartListUpdate);
    }

    /// Whatever he has tried on: he wears what the server says.
    public void DressAgain()
    {
        if (Data?.BaseInfo is { } info)
            OnAvatarPartListUpdate(info.PartList);
    }

    protected override void OnDispose() =>
        Data?.BaseInfo?.UnListen<Dictionary<int, AvatarPartData>>(DataSignalType.AvatarPartListUpdate, OnAvatarPartListUpdate);

    void OnAvatarPartListUpdate(Dictionary<int, AvatarPartData> parts) =>
        BodyPartsMap.Alive()?.ApplyPartList([.. parts.Values.Select(static part => ((ConfigEnum.AvatarPartType)part.PartId, part.ItemId))])
        .Forget();
}
