namespace Fernhallow;

/// <summary>Data of the request for a new password.</summary>
public sealed class AccountEventArgs(int value, string msg, string msgLabel, Credential? credential) : EventArgs
{
    public int value { get; } = value;

    /// <summary>The e-mail address to which the new password is sent.</summary>
    public string msg { get; } = msg;
    public string msgLabel = msgLabel;
    public Credential? credential { get; } = credential;
}
