namespace Fernhallow;

/// <summary>
/// The number that a counter shows for one currency. It falls at once, but rises only when flying rewards land. The value is a double,
/// since a float can't hold every large balance exactly.
/// </summary>
internal sealed class ShownBalance
{
    private double _shownValue = -1;
    private double _velocity;
    private int _spawned;
    private int _arrived;

    internal int Target { get; private set; } = -1;

    /// <summary>The whole number to display. Halves are rounded to the nearest even number.</summary>
    internal int Shown => (int)Math.Round(_shownValue, MidpointRounding.ToEven);

    /// <summary>Updates the number when the counter becomes visible again.</summary>
    /// <param name="hasMissed">Whether rewards have landed while the counter was hidden.</param>
    internal void Reset(int balance, bool hasMissed)
    {
        _arrived = _spawned = 0;
        FollowDecrease(balance);
        if (hasMissed) ParticleArrived(balance);
    }

    internal void FollowDecrease(int balance)
    {
        if (Target < 0) _shownValue = Target = balance;
        else if (balance < Target) Target = balance;
    }

    internal void ParticleSpawned() => _spawned++;

    internal void ParticleArrived(int balance)
    {
        _arrived++;
        if (Target < balance)
        {
            var part = _spawned > 0 ? Math.Clamp((double)_arrived / _spawned, 0, 1) : 1;
            Target = part == 1 ? balance : (int)(_shownValue + part * (balance - _shownValue));
            _velocity = 0;
        }
        if (_arrived >= _spawned) _arrived = _spawned = 0;
    }

    /// <summary>Moves the shown number towards the target, as a critically damped spring that never overshoots.</summary>
    internal void Step(float smoothTime, float delta)
    {
        if (_shownValue == Target || delta <= 0) return;
        double omega = 2 / MathF.Max(0.0001f, smoothTime);
        var x = omega * delta;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = _shownValue - Target;
        var step = (_velocity + omega * change) * delta;
        _velocity = (_velocity - omega * step) * decay;
        var next = Target + (change + step) * decay;
        if (Target > _shownValue == next > Target || Math.Abs(next - Target) < 0.01f)
        {
            next = Target;
            _velocity = 0;
        }
        _shownValue = next;
    }
}
