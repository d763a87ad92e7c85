using Veyra.Protocol;

namespace PicturesTests;

/// <summary>Offers things that lie on the ground, as the server announces them.</summary>
static class LyingThings
{
    /// <summary>Adds the things; their entity ids count from 1.</summary>
    internal static void Offer(int[] items, Action<ulong, int, int> take)
    {
        var frame = new FrameDataUpdate();
        for (var i = 0; i < items.Length; i++)
            frame.ObjectList.Add(new SceneObjectUpdate
                { EntityId = (ulong)i + 1, EditorInfo = new EditorInfo { AssetFlagId = items[i], EditorGuid = $"{i + 1}" } });
        DataManager.UpdateFrameData(frame, false);
        for (var i = 1ul; i <= (ulong)items.Length; i++)
            MuiUtil.AddItemInteractTip(i, 1, 1, take);
    }
}
