using System.Buffers;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Fernhallow.Tools;

/// <summary>
/// Buffer of samples whose memory is free as soon as the buffer is disposed. The garbage collector would let gigabytes of such buffers pile
/// up.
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

    /// <summary>Shortens the buffer to this number of samples.</summary>
    internal void Truncate(int length) => _length = Math.Min(_length, length);

    /// <summary>Copies the samples with single precision, which halves the memory, and disposes this buffer.</summary>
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
