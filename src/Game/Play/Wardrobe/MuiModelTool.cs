using System.Numerics;
using Veyra.Protocol;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows characters in panels. Each is on a stage of its own, far above the city.</summary>
public sealed class MuiModelTool : BaseManager<MuiModelTool>
{
    const string ModelPath = "Prefab/Character/Base/DressUpRole.prefab";

    /// <summary>Distance between two stages in metres, so that their cameras don't see each other.</summary>
    const float Apart = 50;

    readonly Dictionary<int, ModelPart> models = [];
    int last;

    /// <summary>Creates a character, or returns null if that fails. The caller must remove it with its index.</summary>
    public static async Task<ModelPart?> ShowModel(Gender gender, IEnumerable<AvatarPart> parts, int width, int height,
        bool lookBody = true)
    {
        var tool = p_instance!;
        var index = ++tool.last;
        if (await LoaderManager.InstantiateAsync(ModelPath, new Vector3(index % 100 * Apart, 1000, 0), Quaternion.Identity, Vector3.One,
            null)
            is not { } stage)
            return null;
        var model = tool.models[index] = new ModelPart(index, stage, gender, width, height);
        model.Body.SetGender(gender);
        if (lookBody)
            model.LookBody();
        else
            model.LookFace();
        await model.Body.ApplyPartList(parts);
        return model;
    }

    public static void ClearModel(int index)
    {
        if (p_instance!.models.Remove(index, out var model))
            model.Dispose();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var model in models.Values)
            model.Refresh();
    }

    protected override void OnShutdown()
    {
        foreach (var model in models.Values)
            model.Dispose();
        models.Clear();
    }
}
