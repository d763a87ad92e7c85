/*
 * Keeps the lanes of a path and a flag that tells a consumer to read them again. TakePath sets the
 * flag, and it stays set until ClearPathChanged or a reset.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class PathCompData
{
    /// <summary>IDs of the lanes to follow.</summary>
    public List<int> PathInfo { get; } = [];

    public bool PathChanged { get; private set; }

    public void ClearPathChanged() => PathChanged = false;

    void TakePath(PathInfo? path)
    {
        if (path == null)
            return;
        PathInfo.Clear();
        for (var i = 0; i < path.Path.Count; i++)
            PathInfo.Add((int)path.Path[i]);
        // Set even if the new path equals the old one or is empty.
        PathChanged = true;
    }

    partial void OnReset()
    {
        PathInfo.Clear();
        PathChanged = false;
    }
}
