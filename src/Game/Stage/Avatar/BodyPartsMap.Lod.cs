using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// Who is far away, or one of many, wears the same with fewer triangles.
public sealed partial class BodyPartsMap
{
    const double LodInterval = 0.5;

    /// Who steps to and fro at the limit isn't changed each time.
    const float Slack = 1.2f;

    static Dictionary<string, string>? farModels, nearModels;

    AvatarLodConfig? lodConfig;
    double lodTime;
    bool isInFull = true;

    /// <summary>Returns the camera from which bodies are judged to be near or far; null while there is none.</summary>
    internal static Func<Transform?> FindEye { get; set; } = static () => null;

    /// Off, as at first, he is always shown in full.
    public async Task SetOpenLod(bool open) =>
        lodConfig = open ? await LoaderManager.LoadAssetAsync<AvatarLodConfig>("Config/AvatarLod/AvatarLodConfig.asset") : null;

    /// In each frame; it looks only now and then.
    public void CheckLod(ulong netId)
    {
        if (lodConfig == null || Time.UnscaledNow - lodTime < LodInterval || FindEye().Alive() is not { } eye)
            return;
        lodTime = Time.UnscaledNow;
        var quality = Define.presetQuality;
        var isNear = Vector3.Distance(eye.Position, Transform.Position) <= lodConfig.GetLod1Distance(quality) * (isInFull ? Slack : 1);
        if (!isNear)
            AvatarBodyPartsCenter.Remove(netId);
        SetLOD(isNear && AvatarBodyPartsCenter.SetLod0Avatar(netId, lodConfig.GetLod0MaxCount(quality)) ? 0 : 1);
    }

    public void SetLOD(int level)
    {
        if (farModels == null)
        {
            var parts = ConfigLoader.AvatarPartMap.Values.Where(static part => part.lod1Model != "").DistinctBy(static part => part.model)
                .ToArray();
            farModels = parts.ToDictionary(static part => part.model, static part => part.lod1Model);
            nearModels = parts.ToDictionary(static part => part.lod1Model, static part => part.model);
        }
        var wasInFull = isInFull;
        isInFull = level == 0;
        var models = isInFull ? nearModels! : farModels;
        foreach (var (type, piece) in PartObjMap)
            if (type != PartType.HairStyle && (type != PartType.Head || !HasFace))
                Change(piece, models);
        foreach (var attached in attachMap.Values)
            Change(attached, models);
        FitHair().Forget();
        if (wasInFull != isInFull && HasFace)
        {
            ShapeHead().Forget();
            HidePart(-1);
        }
    }

    static void Change(Engine.SceneObject piece, Dictionary<string, string> models)
    {
        if (piece.Get<MeshRenderer>() is { Mesh: { } mesh } renderer && models.TryGetValue(mesh.Name, out var other))
            Change(renderer, mesh, other).Forget();
    }

    /// He may have changed his clothes meanwhile.
    static async Task Change(MeshRenderer renderer, Mesh mesh, string other)
    {
        if (await LoaderManager.LoadAssetAsync<Mesh>(other) is { } wanted && !renderer.IsDestroyed && renderer.Mesh == mesh)
            renderer.Mesh = wanted;
    }
}
