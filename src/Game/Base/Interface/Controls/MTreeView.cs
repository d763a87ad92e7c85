using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A scrollable tree of entries. It takes only the general attributes of elements from documents; code sets the rest.</summary>
public class MTreeView : TreeView;
