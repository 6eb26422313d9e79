namespace Fernhallow;

/// <summary>A player's record in the account service.</summary>
public sealed class User
{
    public string uid = "";
    public string name = "";
    public string email = "";
    public string deviceId = "";

    /// <summary>The uploaded village.</summary>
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
    /// <summary>
    /// The service's answer to a change of the record. Depending on the service, it is true or false, the stored record, or null.
    /// </summary>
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
