/*
 * Closes BindField over float; NaN equals NaN here, so repeating it notifies nobody.
 */
namespace Veyra.Base.Interface;

public class MFloat : BindField<float>;
