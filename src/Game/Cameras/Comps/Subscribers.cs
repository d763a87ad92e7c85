/*
 * Collects pairs of subscribe and unsubscribe actions, and runs one half of them when IsOn
 * changes. The Add methods only store a pair for EventManager, the AddInput methods one for the
 * input events. Listeners therefore have to be added while IsOn is false; one added later hears
 * nothing until the next switching on.
 */
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What a mode or component listens to while it is on.
public sealed class Subscribers
{
    readonly List<(Action On, Action Off)> all = [];

    /// <summary>
    /// Both actions hold the same delegate, so that what is taken off is what was put on.
    /// </summary>
    public void Add(string name, Action listener) =>
        all.Add((() => EventManager.Subscribe(name, listener), () => EventManager.Unsubscribe(name, listener)));

    public void Add<T>(string name, Action<T> listener) =>
        all.Add((() => EventManager.Subscribe(name, listener), () => EventManager.Unsubscribe(name, listener)));

    public void Add<T1, T2>(string name, Action<T1, T2> listener) =>
        all.Add((() => EventManager.Subscribe(name, listener), () => EventManager.Unsubscribe(name, listener)));

    public void Add<T1, T2, T3>(string name, Action<T1, T2, T3> listener) =>
        all.Add((() => EventManager.Subscribe(name, listener), () => EventManager.Unsubscribe(name, listener)));

    public void AddInput(string name, Action listener) =>
        all.Add((() => InputManager.InputEvent.Subscribe(name, listener), () => InputManager.InputEvent.Unsubscribe(name, listener)));

    public void AddInput<T>(string name, Action<T> listener) =>
        all.Add((() => InputManager.InputEvent.Subscribe(name, listener), () => InputManager.InputEvent.Unsubscribe(name, listener)));

    /// Whoever was on already isn't subscribed twice.
    public bool IsOn
    {
        get;
        set
        {
            // Owners may switch off what was never on; then no unsubscribing takes place.
            if (field == value)
                return;
            field = value;
            foreach (var (on, off) in all)
                (value ? on : off)();
        }
    }
}
