using Veyra.Protocol;

namespace PicturesTests;

/// What the server says lies around, offered to be taken.
static class LyingThings
{
    /// Their ids count from 1.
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
