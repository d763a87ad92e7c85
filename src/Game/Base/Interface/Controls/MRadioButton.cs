using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>An option with a text. It takes only the general attributes of elements from documents; code sets the rest.</summary>
public class MRadioButton : RadioButton;
