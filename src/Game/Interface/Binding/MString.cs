/*
 * A bindable string that labels can bind as a BindField<string>.
 */
namespace Veyra.Framework.Lib;

public class MString : BindField<string>;
