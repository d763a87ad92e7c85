namespace Veyra.Base.Authored;

public partial class TaskStateMap
{
    /// Whether it is for this dungeon.
    public bool ReturnTaskStateInfo(int copyId) => copyIds.Split(';').Any(piece => int.TryParse(piece, out var id) && id == copyId);
}
