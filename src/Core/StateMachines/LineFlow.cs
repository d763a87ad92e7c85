namespace Veyra.Framework.Lib;

/// Steps in a line, walked forward and back.
public sealed class LineFlow(int count, Action? onComplete)
{
    readonly (Action? OnEnter, Action<float>? OnUpdate, Action? OnExit)[] _line = new (Action?, Action<float>?, Action?)[count];
    int _index = -1;

    public LineFlow AddState(int index, Action? onEnter, Action<float>? onUpdate, Action? onExit)
    {
        if (index >= 0 && index < _line.Length)
            _line[index] = (onEnter, onUpdate, onExit);
        return this;
    }

    public void Start()
    {
        _index = 0;
        _line[0].OnEnter?.Invoke();
    }

    /// Past the last step the flow is complete and stops.
    public void Next()
    {
        if (_index >= 0)
            _line[_index].OnExit?.Invoke();
        if (++_index < _line.Length)
        {
            _line[_index].OnEnter?.Invoke();
            return;
        }
        _index = -1;
        onComplete?.Invoke();
    }

    /// Before the first step the flow just stops.
    public void Back()
    {
        if (_index < 0)
            return;
        _line[_index].OnExit?.Invoke();
        if (--_index >= 0)
            _line[_index].OnEnter?.Invoke();
    }

    public void Update(float deltaTime)
    {
        if (_index >= 0)
            _line[_index].OnUpdate?.Invoke(deltaTime);
    }
}
