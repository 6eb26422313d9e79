namespace Fernhallow;

/// <summary>Thrown when the sign-in service refuses a request or can't be reached.</summary>
public sealed class AuthException(AuthError code, string message) : Exception(message)
{
    public AuthError ErrorCode => code;

    /// <summary>Creates an exception from an error code of the service. The code may be followed by an explanation.</summary>
    internal static AuthException FromCode(string errorCode) => new(errorCode.Split(' ', ':')[0] switch
    {
        "EMAIL_EXISTS" => AuthError.EmailAlreadyInUse,
        "EMAIL_NOT_FOUND" or "USER_NOT_FOUND" => AuthError.UserNotFound,
        "INVALID_PASSWORD" => AuthError.WrongPassword,
        "INVALID_LOGIN_CREDENTIALS" or "INVALID_IDP_RESPONSE" => AuthError.InvalidCredential,
        "INVALID_EMAIL" => AuthError.InvalidEmail,
        "MISSING_EMAIL" => AuthError.MissingEmail,
        "MISSING_PASSWORD" => AuthError.MissingPassword,
        "WEAK_PASSWORD" => AuthError.WeakPassword,
        "USER_DISABLED" => AuthError.UserDisabled,
        "OPERATION_NOT_ALLOWED" or "ADMIN_ONLY_OPERATION" => AuthError.OperationNotAllowed,
        "TOO_MANY_ATTEMPTS_TRY_LATER" => AuthError.TooManyRequests,
        "CREDENTIAL_TOO_OLD_LOGIN_AGAIN" => AuthError.RequiresRecentLogin,
        "FEDERATED_USER_ID_ALREADY_LINKED" => AuthError.CredentialAlreadyInUse,
        "PROVIDER_ALREADY_LINKED" => AuthError.ProviderAlreadyLinked,
        "INVALID_PROVIDER_ID" => AuthError.NoSuchProvider,
        "INVALID_ID_TOKEN" => AuthError.InvalidUserToken,
        "TOKEN_EXPIRED" or "INVALID_REFRESH_TOKEN" or "MISSING_REFRESH_TOKEN" => AuthError.UserTokenExpired,
        "QUOTA_EXCEEDED" => AuthError.QuotaExceeded,
        _ => AuthError.Failure,
    }, errorCode);
}
