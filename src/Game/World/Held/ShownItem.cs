using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Held;

/// <summary>Shows an item that a character holds up. The item grows in the hand and shines in the colour of its quality.</summary>
public sealed class ShownItem
{
    /// <summary>Colours of the shine, from the most common quality to the rarest.</summary>
    static readonly string[] shines = ["White", "Green", "Blue", "Purple", "Gold", "Red"];

    /// <summary>Rotation in degrees that keeps the item upright in a stretched hand.</summary>
    static readonly Vector3 upright = new(90, 0, 0);

    SceneObject? item, shine;

    /// <summary>Incremented whenever the shown item changes, so that late loads can see that they are outdated.</summary>
    int turn;

    public async Task Show(Controller owner, int itemId, ShowItemStateConfig config)
    {
        End();
        var mine = turn;
        await Frame.Delay(config.effectStartTime / 1000);
        if (mine != turn)
            return;
        var flag = ConfigLoader.ItemBaseMap.GetValueOrDefault(itemId)?.unitAssetFlag ?? 0;
        if (!FlagData.PrefabDB.TryGetValue(flag, out var path))
        {
            MLog.Error?.Log(LogModule.Player + "ShowItemState: 资源路径为空, flag: " + flag + ", itemId:" + itemId);
            return;
        }
        if (owner.GetBoneTransform(config.effectBandType) is not { } bone || await Load(path, bone, mine) is not { } model)
            return;
        item = model;
        item.Transform.SetLocalPose(default, Angles.ToRotation(upright));
        item.Transform.LocalScale = default;
        var quality = Math.Clamp(MuiUtil.GetItemQuality(itemId) - 1, 0, shines.Length - 1);
        shine = await Load($"Effect/Perfab/Treasure/fx_ShowTreatureShine_{shines[quality]}.prefab", item.Transform, mine);
        if (shine != null)
        {
            shine.Transform.SetLocalPose(default, Quaternion.Identity);
            shine.Transform.LocalScale = Vector3.One;
        }
        for (var passed = 0f; mine == turn && item.Alive() is { } growing; passed += Time.Delta)
        {
            growing.Transform.LocalScale = new Vector3(config.ItemScaleCurve.Evaluate(Math.Min(passed / config.scaleDuration, 1)));
            if (passed >= config.scaleDuration)
                return;
            await Frame.Next();
        }
    }

    public void End()
    {
        turn++;
        Release(shine);
        Release(item);
        item = shine = null;
    }

    /// <summary>Loads an object from the pool. Returns null if it is missing, or if another item is shown by now.</summary>
    async Task<SceneObject?> Load(string path, Transform parent, int mine)
    {
        var loaded = await ObjectPoolUtility.Instance.LoadGameObject(path, parent);
        if (loaded == null)
            MLog.Error?.Log(LogModule.Player + "ShowItemState: 加载道具实例失败 path: " + path);
        if (mine == turn)
            return loaded;
        Release(loaded);
        return null;
    }

    static void Release(SceneObject? thing)
    {
        if (ObjectPoolUtility.IsInstanced)
            ObjectPoolUtility.Instance.Free(thing);
    }
}
