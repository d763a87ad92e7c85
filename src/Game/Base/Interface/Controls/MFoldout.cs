using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>
/// A title that shows and hides what lies below it. It takes only the general attributes of elements from documents; code sets the rest.
/// </summary>
public class MFoldout : Foldout;
