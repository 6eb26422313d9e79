using System.Buffers;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Fernhallow.Tools;

/// <summary>
/// What was played, in memory that is free again at once. The collector would wait for gigabytes of it before it tidies up.
/// </summary>
public sealed unsafe class Samples<T>(int length) : MemoryManager<T> where T : unmanaged, INumber<T>
{
    private readonly T* _first = (T*)NativeMemory.AllocZeroed((nuint)Math.Max(1, length), (nuint)sizeof(T));
    private int _length = length;
    private bool _isDisposed;

    public override Span<T> GetSpan()
    {
        ObjectDisposedException.ThrowIf(_isDisposed, this);
        return new(_first, _length);
    }

    /// <summary>Leaves out what comes later.</summary>
    internal void Truncate(int length) => _length = Math.Min(_length, length);

    /// <summary>The same in half the memory, and the end of this.</summary>
    public Samples<float> ToSingle()
    {
        using (this)
        {
            var rounded = new Samples<float>(_length);
            var into = rounded.GetSpan();
            var from = GetSpan();
            for (var i = 0; i < into.Length; i++) into[i] = float.CreateChecked(from[i]);
            return rounded;
        }
    }

    public override MemoryHandle Pin(int elementIndex = 0) => new(_first + elementIndex);

    public override void Unpin()
    {
    }

    protected override void Dispose(bool disposing)
    {
        if (_isDisposed) return;
        _isDisposed = true;
        NativeMemory.Free(_first);
    }
}
