/*
 * Closes BindField over string; ToString gives "<Null>" while it holds null.
 */
namespace Veyra.Base.Interface;

public class MString : BindField<string>;
