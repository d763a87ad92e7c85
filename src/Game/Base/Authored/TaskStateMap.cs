namespace Veyra.Base.Authored;

public partial class TaskStateMap
{
    /// <summary>Returns whether the entry applies to the dungeon with this ID.</summary>
    public bool ReturnTaskStateInfo(int copyId) => copyIds.Split(';').Any(piece => int.TryParse(piece, out var id) && id == copyId);
}
