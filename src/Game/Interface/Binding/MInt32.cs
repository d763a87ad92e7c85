/*
 * A bindable int, and the type MLabel.Bind takes for numbers.
 */
namespace Veyra.Framework.Lib;

public class MInt32 : BindField<int>;
