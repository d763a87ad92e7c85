/*
 * A bindable long that adds nothing to BindField<long>.
 */
namespace Veyra.Framework.Lib;

public class MInt64 : BindField<long>;
