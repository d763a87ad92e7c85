using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>
/// A list of options, of which one can be selected. It takes only the general attributes of elements from documents; code sets the rest.
/// </summary>
public class MRadioButtonGroup : RadioButtonGroup;
