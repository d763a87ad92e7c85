using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>
/// A bar with a thumb that shows a position in a range. It takes only the general attributes of elements from documents; code sets the
/// rest.
/// </summary>
public class MScroller : Scroller;
