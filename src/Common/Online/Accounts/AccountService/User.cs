namespace Fernhallow;

/// <summary>A player as the account service knows him.</summary>
public sealed class User
{
    public string uid = "";
    public string name = "";
    public string email = "";
    public string deviceId = "";

    /// <summary>The village.</summary>
    public string raw = "";
    public string avatar = "";
    public string export = "";

    public override string ToString() =>
        $"uid: {uid}, name: {name}, email: {email}, deviceId: {deviceId}, raw: {raw}, avatar: {avatar}, export: {export}";
}

public sealed class CurrentUserResponse
{
    public User? me;
}

public sealed class UpdateUserResponse
{
    /// <summary>Some services say yes, others send back what they have kept, or nothing.</summary>
    public System.Text.Json.JsonElement? updateUser;

    internal bool IsRefused => updateUser is { ValueKind: System.Text.Json.JsonValueKind.False };
}

public sealed class CreateUserResponse
{
    public bool createUser;
}

public sealed class ScheduleUserDeleteResponse
{
    public bool scheduleUserDelete;
}
