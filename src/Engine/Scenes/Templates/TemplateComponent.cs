/*
 * Holds a component type and the member values read for it: Make creates the bare component, and
 * Fill sets its members later, when the instance's objects exist to be referred to.
 */
using Engine.Assets;

namespace Engine;

sealed class TemplateComponent(Type type)
{
    internal Type Type { get; } = type;

    internal List<(DataMember Member, DataValue Value)> Members { get; set; } = [];

    internal Component Make() => (Component)Activator.CreateInstance(Type, nonPublic: true)!;

    internal void Fill(Component component, SceneObject[] objects)
    {
        foreach (var (member, value) in Members)
            try
            {
                // A member that fails is logged and the loop goes on with the next.
                member.Set(component, value.For(objects));
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"{Type.Name}.{member.Name} of '{component.Object.Name}'");
            }
    }
}
