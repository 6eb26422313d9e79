namespace Fernhallow;

/// <summary>Holds one manager for each way to sign in. Each manager also stores the villages of its players.</summary>
public sealed class ZeltAuthenticationManager : RuziDudaredov.ZeltFirebase.Utils.Singleton<ZeltAuthenticationManager>
{
    public GoogleAuthenticationManager GoogleAuthenticationManager { get; } = new();
    public EmailAuthenticationManager EmailAuthenticationManager { get; } = new();
    public GraphQLAuthenticationManager GraphQLManager { get; } = new();
}
