//Warning: This script is generated automatically.
//Any manual modifications will be overwritten.


public static class KeysFile
{
	/// <summary>
	/// LocalKeys.Apply overwrites these fields by reflection, looking only for public static ones,
	/// so they can't become const. An empty class name in the JSON selects this class, the one
	/// outside a namespace.
	/// </summary>
	public static string RateURL_IOS = "https://store.example/app/0000000000";
	public static string RateURL_Android = "https://store.example/game";
	/// <summary>
	/// Not among the default keys of VarCheckerData, so UpdateJSON doesn't add it to a registry
	/// that lacks it.
	/// </summary>
	public static string RateURL_IOS_China = "https://store.example/cn/app/0000000000";
}

namespace RuziDudaredov
{
	/// <summary>
	/// Several classes are named KeysFile, and only the namespace tells them apart: LocalKeys looks
	/// this one up as "RuziDudaredov.KeysFile".
	/// </summary>
	public static class KeysFile
	{
		/// <summary>
		/// Differs from the registry's default, "RuziDudaredov". UpdateJSON inserts only missing
		/// keys, so a project's own value stays.
		/// </summary>
		public static string ProjectName = "Fernhallow";
		public static string DefaultShareText = "#Fernhallow";
		public static string Mediation_IOSNormal = "000000000";
		public static string Mediation_AndroidNormal = "000000000";
		public static string Mediation_IOSCoppa = "00000000";
		public static string Mediation_AndroidCoppa = "00000000";
		public static string Admob_IOS = "app-0000000000000000~0000000000";
		public static string Admob_Android = "app-0000000000000000~0000000000";
		public static string Project_ID = "00000000-0000-0000-0000-000000000000";
		public static string ShareURL = "https://fernhallow.example";
		public static string IDGame = "0";
		public static string PrivacyURL = "https://fernhallow.example/privacy";
		public static string SupportMail = "help@fernhallow.example";
		public static string MinorsSupportMail = "family@fernhallow.example";
		public static string OfferwallKey = "";
	}
}

namespace Firebase
{
	public static class KeysFile
	{
		public static string FirebaseURL = "https://database.example";
		public static string GoogleWebClientId = "xxxxxxxxxxxx.apps.example";
		public static string MessagesKey = "";
	}
}

namespace AdjustKeys
{
	public static class KeysFile
	{
		/// <summary>
		/// TokenTable derives the default names by adding "_Android" and then "_IOS" to each event,
		/// so "Level" gives Level_Android and Level_IOS. Default lengths go by position: 12
		/// characters for the first two names, 6 for the rest.
		/// </summary>
		public static string Token_Android = "xxxxxxxxxxxx";
		public static string Token_IOS = "xxxxxxxxxxxx";
		public static string ItemPurchase_Android = "xxxxxx";
		public static string ItemPurchase_IOS = "xxxxxx";
		public static string AdPlacement_Android = "xxxxxx";
		public static string AdPlacement_IOS = "xxxxxx";
		public static string Level_Android = "xxxxxx";
		public static string Level_IOS = "xxxxxx";
		public static string IAP_Fail_Android = "xxxxxx";
		public static string IAP_Fail_IOS = "xxxxxx";
		public static string IAP_Purchase_Android = "xxxxxx";
		public static string IAP_Purchase_IOS = "xxxxxx";
		public static string Offerwall_AD_Android = "xxxxxx";
		public static string Offerwall_AD_IOS = "xxxxxx";
		public static string Rewarded_AD_Android = "xxxxxx";
		public static string Rewarded_AD_IOS = "xxxxxx";
		public static string FTUE_Android = "xxxxxx";
		public static string FTUE_IOS = "xxxxxx";
		public static string Tutorial_Completed_Android = "xxxxxx";
		public static string Tutorial_Completed_IOS = "xxxxxx";
		public static string Interstitial_Android = "xxxxxx";
		public static string Interstitial_IOS = "xxxxxx";
		public static string Ad_Revenue_Android = "xxxxxx";
		public static string Ad_Revenue_IOS = "xxxxxx";
		/// <summary>
		/// These four follow the 12 event pairs, at indexes 24 to 27, and are grouped by platform
		/// instead of paired by event.
		/// </summary>
		public static string Free_Subscription_Android = "xxxxxx";
		public static string Subscription_Purchase_Android = "xxxxxx";
		public static string Free_Subscription_IOS = "xxxxxx";
		public static string Subscription_Purchase_IOS = "xxxxxx";
	}
}

namespace Languages
{
	/// <summary>
	/// The default classes don't include this namespace, so IsSystemCollection returns false for
	/// it, with index -1.
	/// </summary>
	public static class KeysFile
	{
		public static string MainFont = "Relay-Bold SDF";
		public static string Russian = "Bitter-Bold SDF";
		/// <summary>
		/// The lookup by name is exact, so keys.local.json must use this spelling; any other is
		/// logged as an unknown key.
		/// </summary>
		public static string Chinesse = "DroidSansFallback SDF";
		public static string Korean = "Typo_DodamM SDF";
		public static string Thai = "TH-Kodchasal-Regular SDF";
		public static string Japan = "Boku2-Bold SDF";
	}
}

