using System.Runtime.InteropServices;
using Jitter2.Dynamics;

namespace Engine.Physics;

/// <summary>Tracks the contacts of a body and reports changes to its <see cref="ICollisionReceiver"/> components.</summary>
sealed class Touches(RigidBody body)
{
    List<Contact> now = [], before = [];

    /// <summary>Reports the contacts of all bodies that have a receiver. Receivers may remove bodies.</summary>
    internal static void Report(List<RigidBody> bodies, float length)
    {
        for (var i = 0; i < bodies.Count; i++)
            if (bodies[i].Jitter.IsActive && bodies[i].Object.Get<ICollisionReceiver>() != null)
                bodies[i].GetTouches().Report(length);
    }

    void Report(float length)
    {
        (now, before) = (before, now);
        now.Clear();
        foreach (var arbiter in body.Jitter.Contacts)
            Take(arbiter, length);
        for (var i = 0; i < now.Count; i++)
            if (IndexOf(before, now[i]) < 0)
                Tell(now[i], static (receiver, contact) => receiver.OnCollisionEnter(contact));
            else
                Tell(now[i], static (receiver, contact) => receiver.OnCollisionStay(contact));
        for (var i = 0; i < before.Count; i++)
            if (IndexOf(now, before[i]) < 0)
                Tell(before[i], static (receiver, contact) => receiver.OnCollisionExit(contact.Own, contact.Other));
    }

    /// <summary>Adds a contact. If the same two colliders touch in several places, the one with the greatest impulse is kept.</summary>
    void Take(Arbiter arbiter, float length)
    {
        ref var data = ref arbiter.Handle.Data;
        var isFirst = ReferenceEquals(arbiter.Body1, body.Jitter);
        var other = isFirst ? arbiter.Body2 : arbiter.Body1;
        if (OwnerOf(body.Jitter, isFirst ? data.Key.Key1 : data.Key.Key2) is not { } own
            || OwnerOf(other, isFirst ? data.Key.Key2 : data.Key.Key1) is not { } met)
            return;
        // Bits 0 to 3 are contact points after the step, and bits 4 to 7 those during the step.
        var used = data.UsageMask | data.UsageMask >> 4;
        var point = Vector3.Zero;
        var normal = Vector3.Zero;
        var count = 0;
        var places = MemoryMarshal.CreateReadOnlySpan(ref data.Contact0, 4);
        for (var i = 0; i < places.Length; i++)
            if ((used & 1 << i) != 0)
            {
                point += (isFirst ? places[i].RelativePosition1 : places[i].RelativePosition2).ToNumerics();
                normal += places[i].Normal.ToNumerics();
                count++;
            }
        if (count == 0 || normal.LengthSquared() < 1e-6f)
            return;
        point = body.WorldCenterOfMass + point / count;
        normal = Vector3.Normalize(isFirst ? -normal : normal);
        var contact = new Contact(own, met, point, normal, normal * body.ImpulseAlong(normal, length),
            (met.Body?.EarlierVelocityAt(point) ?? default) - body.EarlierVelocityAt(point));
        var known = IndexOf(now, contact);
        if (known < 0)
            now.Add(contact);
        else if (contact.Impulse.LengthSquared() > now[known].Impulse.LengthSquared())
            now[known] = contact;
    }

    /// <summary>
    /// Returns the collider of a shape, or null if it was removed. All shapes of a static body belong to the same collider.
    /// </summary>
    static Collider? OwnerOf(Jitter2.Dynamics.RigidBody holder, ulong shapeId)
    {
        if (holder.Tag is Collider still)
            return still;
        foreach (var shape in holder.Shapes)
            if (shape.ShapeId == shapeId)
                return PhysicsWorld.OwnerOf(shape);
        return null;
    }

    static int IndexOf(List<Contact> contacts, in Contact contact)
    {
        for (var i = 0; i < contacts.Count; i++)
            if (ReferenceEquals(contacts[i].Own, contact.Own) && ReferenceEquals(contacts[i].Other, contact.Other))
                return i;
        return -1;
    }

    void Tell(in Contact contact, Action<ICollisionReceiver, Contact> call)
    {
        var components = body.Object.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is ICollisionReceiver receiver)
                try
                {
                    call(receiver, contact);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception, $"{receiver.GetType().Name} of '{body.Object.Name}' at a collision");
                }
    }
}
