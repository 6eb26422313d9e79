namespace Fernhallow;

/// <summary>A field for codes of which some work on the device alone.</summary>
public abstract class PasswordsControllerBase : HttpPasswordRequest
{
    /// <summary>For developers. A published game has none.</summary>
    public IReadOnlyList<string> cheats { get; init; } = [];

    public virtual void OnRewardSuccess(RewardResponse reward) { }

    public virtual void OnRewardFail(RewardResponse? reward) { }

    public virtual bool IsCheat(string code) => cheats.Contains(code, StringComparer.Ordinal);

    public virtual void OnRewardFailed(string data) { }
}
