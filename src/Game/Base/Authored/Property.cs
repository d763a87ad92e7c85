/*
 * Copies a property field by field; objects that its fields refer to are shared.
 */
namespace Veyra.Base.Authored;

public partial class Property
{
    public Property Clone() => (Property)MemberwiseClone();
}
