namespace Veyra.Protocol;

/// <summary>An optional message inside another one. The object is created when first needed and then kept.</summary>
public unsafe struct PbClass<T> where T : class, PbObj, new()
{
    T? instance;

    public bool IsValid;

    T Instance => instance ??= new T();

    public T? Data => IsValid ? Instance : null;

    public void ToValid() => IsValid = true;

    public void Clear()
    {
        if (!IsValid)
            return;
        IsValid = false;
        instance?.Clear();
    }

    public int Unmarshal(byte[] dAtA, int iNdEx, int l) => Present().Unmarshal(dAtA, iNdEx, l);

    public int Unmarshal(nint data, int len) => Present().Unmarshal(data, len);

    public int Unmarshal(byte* ptr, int len) => Present().Unmarshal(ptr, len);

    /// <summary>Marks the message as present and returns it with its old content. Clear it or copy over it.</summary>
    internal T Present()
    {
        IsValid = true;
        return Instance;
    }
}
