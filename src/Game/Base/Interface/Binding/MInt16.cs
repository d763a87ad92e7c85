/*
 * Closes BindField over short; inherited Create still returns a BindField<short>.
 */
namespace Veyra.Base.Interface;

public class MInt16 : BindField<short>;
