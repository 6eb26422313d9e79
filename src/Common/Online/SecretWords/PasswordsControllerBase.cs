namespace Fernhallow;

/// <summary>Base class of fields for codes. Some codes work on the device, without a service.</summary>
public abstract class PasswordsControllerBase : HttpPasswordRequest
{
    /// <summary>Codes for developers. The list is empty in a published game.</summary>
    public IReadOnlyList<string> cheats { get; init; } = [];

    public virtual void OnRewardSuccess(RewardResponse reward) { }

    public virtual void OnRewardFail(RewardResponse? reward) { }

    public virtual bool IsCheat(string code) => cheats.Contains(code, StringComparer.Ordinal);

    public virtual void OnRewardFailed(string data) { }
}
