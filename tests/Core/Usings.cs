global using ZyrMobile.Data;
global using ZyrMobile.Formats;
global using ZyrMobile.IO;
global using ZyrMobile.Net;
