/*
 * A bindable float; BindField<float> compares it by exact value.
 */
namespace Veyra.Framework.Lib;

public class MFloat : BindField<float>;
